import { TextInput, type TextInputProps } from '@/ui/text/Text';
import type { FileReceiver } from './receiveFiles';

type PropsSetHere = 'multiline' | 'onSubmitEditing' | 'submitBehavior' | 'onContentSizeChange';

export type ComposerTextInputProps = Omit<TextInputProps, PropsSetHere> &
  FileReceiver & {
    value: string;
    /** Includes the field's padding. */
    onContentHeight?: (height: number) => void;
    /** Called by Enter on computers (Shift+Enter makes a new line), and on phones if `returnKeyType` is "send". */
    onSubmit?: () => void;
  };

/** On phones, files can't be pasted or dropped into a text field, so the functions for files are left out. */
export const ComposerTextInput = ({
  onContentHeight,
  onSubmit,
  onFiles: _,
  onFilesComing: __,
  onFilesLost: ___,
  ...input
}: ComposerTextInputProps) => (
  <TextInput
    {...input}
    {...(input.returnKeyType === 'send' && {
      submitBehavior: 'submit',
      onSubmitEditing: onSubmit,
    })}
    multiline
    onContentSizeChange={({ nativeEvent }) => onContentHeight?.(nativeEvent.contentSize.height)}
  />
);
