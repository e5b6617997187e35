import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { watchDrops } from '@/platform/files/browserPicks';
import { TextInput, type TextInputHandle } from '@/ui/text/Text';
import type { ComposerTextInputProps } from './ComposerTextInput';
import { isOnPhone, plainKey } from './deskKeys';
import { handOver } from './givenFiles';
import { usePastedFiles } from './usePastedFiles';

export type { ComposerTextInputProps } from './ComposerTextInput';

/**
 * A browser's text area has a height of its own, and one that is too high says nothing of its content. To find out
 * costs two layouts of the page: too much for each key that only adds to the text.
 */
function fitHeight(area: HTMLTextAreaElement, onlyGrew: boolean): number {
  if (!onlyGrew && area.scrollHeight <= area.clientHeight) area.style.height = '0';
  const height = area.scrollHeight;
  area.style.height = `${height}px`;
  return height;
}

export function ComposerTextInput({
  ref,
  onContentHeight,
  onSubmit,
  onFiles,
  onFilesComing,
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

  const tellHeight = useRef(onContentHeight);
  tellHeight.current = onContentHeight;
  const fitted = useRef('');
  const resize = useCallback((onlyGrew = false) => {
    if (!area.current) return;
    fitted.current = area.current.value;
    tellHeight.current?.(fitHeight(area.current, onlyGrew));
  }, []);
  // Mostly another object each time that says the same.
  const look = JSON.stringify(StyleSheet.flatten(input.style));
  // biome-ignore lint/correctness/useExhaustiveDependencies: they decide about the height
  useLayoutEffect(resize, [resize, input.placeholder, look]);
  const { value = '' } = input;
  useLayoutEffect(() => {
    if (value !== fitted.current) resize(fitted.current !== '' && value.startsWith(fitted.current));
  }, [resize, value]);

  const taker = { onFiles, onFilesComing, onFilesLost };
  usePastedFiles(area, taker);
  const takeDropped = useEffectEvent((files: Iterable<File>) => {
    // A screen that lies below another one keeps its composer.
    if (onFiles && area.current?.checkVisibility() && !area.current.readOnly) handOver(files, taker);
  });
  useEffect(() => watchDrops((files) => takeDropped(files)), []);

  return (
    <TextInput
      {...input}
      ref={setRef}
      multiline
      onKeyPress={(event) => {
        onKeyPress?.(event);
        const submits = input.returnKeyType === 'send' || !isOnPhone();
        if (!onSubmit || !submits || event.isDefaultPrevented() || plainKey(event.nativeEvent) !== 'Enter')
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
