import { useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { pickedFrom } from '@/composer/attachments/pickers';
import { keepBrowserFiles, watchDrops } from '@/platform/files/browserPicks';
import { TextInput, type TextInputHandle } from '@/ui/text/Text';
import type { ComposerTextInputProps } from './ComposerTextInput';
import { isOnPhone, plainKey } from './deskKeys';

export type { ComposerTextInputProps } from './ComposerTextInput';

/** A browser's text area has a height of its own, and one that is too high says nothing of its content. */
function fitHeight(area: HTMLTextAreaElement): number {
  if (area.scrollHeight <= area.clientHeight) area.style.height = '0';
  const height = area.scrollHeight;
  area.style.height = `${height}px`;
  return height;
}

export function ComposerTextInput({
  ref,
  onContentHeight,
  onSubmit,
  onFiles,
  onFilesLost,
  onKeyPress,
  onLayout,
  ...input
}: ComposerTextInputProps) {
  const area = useRef<HTMLTextAreaElement>(null);
  const setRef = useCallback(
    (handle: TextInputHandle | null) => {
      area.current = handle instanceof HTMLTextAreaElement ? handle : null;
      if (typeof ref === 'function') ref(handle);
      else if (ref) ref.current = handle;
    },
    [ref],
  );

  const newest = useRef({ onContentHeight, onFiles, onFilesLost });
  newest.current = { onContentHeight, onFiles, onFilesLost };
  const resize = useCallback(() => {
    if (area.current) newest.current.onContentHeight?.(fitHeight(area.current));
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text decides about the height
  useLayoutEffect(resize, [resize, input.value, input.placeholder, input.style]);

  useEffect(() => {
    const take = async (given: Iterable<File>) => {
      // A screen that lies below another one keeps its composer.
      if (!newest.current.onFiles || !area.current?.checkVisibility() || area.current.readOnly) return;
      const files = await Promise.allSettled([...given].map((file) => keepBrowserFiles([file])));
      const kept = files.flatMap((file) => (file.status === 'fulfilled' ? file.value : []));
      if (kept.length) newest.current.onFiles?.(kept.map(pickedFrom));
      if (kept.length < files.length) newest.current.onFilesLost?.();
    };
    const paste = (event: ClipboardEvent) => {
      const { files, types = [] } = event.clipboardData ?? {};
      // Office programs add a picture of the text that was copied: the text is meant.
      const isText = types.includes('text/plain') && types.includes('text/html');
      if (!files?.length || isText || !newest.current.onFiles) return;
      event.preventDefault();
      void take(files);
    };
    const field = area.current;
    field?.addEventListener('paste', paste);
    const endDrops = watchDrops((files) => void take(files));
    return () => {
      field?.removeEventListener('paste', paste);
      endDrops();
    };
  }, []);

  return (
    <TextInput
      {...input}
      ref={setRef}
      multiline
      onKeyPress={(event) => {
        onKeyPress?.(event);
        if (!onSubmit || event.isDefaultPrevented() || plainKey(event.nativeEvent) !== 'Enter' || isOnPhone())
          return;
        event.preventDefault();
        onSubmit();
      }}
      onLayout={(event) => {
        // Another width breaks the lines in other places.
        resize();
        onLayout?.(event);
      }}
    />
  );
}
