import { useEffect, useEffectEvent } from 'react';
import { watchDrops } from '@/platform/files/browserPicks';
import { TextInput } from '@/ui/text/Text';
import { useAreaRef } from '@/ui/text/useAreaRef';
import type { ComposerTextInputProps } from './ComposerTextInput';
import { hasTouchOnly, plainKey } from './keyPresses';
import { receiveFiles } from './receiveFiles';
import { usePastedFiles } from './usePastedFiles';

export type { ComposerTextInputProps } from './ComposerTextInput';

export function ComposerTextInput({
  ref,
  onContentHeight,
  onSubmit,
  onFiles,
  onFilesComing,
  onFilesLost,
  onKeyPress,
  ...input
}: ComposerTextInputProps) {
  const [textArea, setRef] = useAreaRef(ref);

  const reportHeight = useEffectEvent(() => onContentHeight?.(textArea.current?.scrollHeight ?? 0));
  useEffect(() => {
    const field = textArea.current;
    if (!field) return;
    const observer = new ResizeObserver(() => reportHeight());
    observer.observe(field);
    return () => observer.disconnect();
  }, [textArea]);

  const receiver = { onFiles, onFilesComing, onFilesLost };
  usePastedFiles(textArea, receiver);
  const receiveDropped = useEffectEvent((files: Iterable<File>) => {
    // Composers of covered screens also receive the event.
    if (onFiles && textArea.current?.checkVisibility() && !textArea.current.readOnly)
      receiveFiles(files, receiver);
  });
  useEffect(() => watchDrops((files) => receiveDropped(files)), []);

  return (
    <TextInput
      {...input}
      ref={setRef}
      multiline
      onKeyPress={(event) => {
        onKeyPress?.(event);
        const submits = input.returnKeyType === 'send' || !hasTouchOnly();
        if (!onSubmit || !submits || event.isDefaultPrevented() || plainKey(event.nativeEvent) !== 'Enter')
          return;
        event.preventDefault();
        onSubmit();
      }}
    />
  );
}
