import { TextInput, type TextInputProps } from '@/ui/text/Text';
import type { FileReceiver } from './receiveFiles';

type Replaced = 'multiline' | 'onSubmitEditing' | 'submitBehavior' | 'onContentSizeChange';

export type ComposerTextInputProps = Omit<TextInputProps, Replaced> &
  FileReceiver & {
    value: string;
    /** Includes the field's padding. */
    onContentHeight?: (height: number) => void;
    /** Called by Enter on computers (Shift+Enter makes a new line), and on phones if `returnKeyType` is "send". */
    onSubmit?: () => void;
  };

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
