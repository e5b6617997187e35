import { useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { isSendingMeant } from '@/composer/drafts/draftInSight';
import { watchDrops } from '@/platform/files/browserPicks';
import { TextInput, type TextInputHandle } from '@/ui/text/Text';
import type { ComposerTextInputProps } from './ComposerTextInput';
import { isOnPhone, plainKey } from './deskKeys';
import { handOver } from './givenFiles';
import { useFittedHeight } from './useFittedHeight';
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

  const refit = useFittedHeight({
    area,
    value: input.value,
    // Mostly another object each time that says the same.
    look: JSON.stringify([input.placeholder, StyleSheet.flatten(input.style)]),
    onHeight: onContentHeight,
  });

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
        if (isSendingMeant()) onSubmit();
      }}
      onLayout={(event) => {
        // Another width breaks the lines in other places.
        refit();
        onLayout?.(event);
      }}
    />
  );
}
