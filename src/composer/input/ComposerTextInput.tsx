import { TextInput, type TextInputProps } from '@/ui/text/Text';
import type { FileTaker } from './givenFiles';

type Replaced = 'multiline' | 'onSubmitEditing' | 'submitBehavior' | 'onContentSizeChange';

export type ComposerTextInputProps = Omit<TextInputProps, Replaced> &
  FileTaker & {
    value: string;
    /** What the text needs, with the field's padding. */
    onContentHeight?: (height: number) => void;
    /** Enter at a desk, with Shift it makes a new line. On a phone, too, where `returnKeyType` is "send". */
    onSubmit?: () => void;
  };

/** The field in which a message is written. It grows and shrinks with its text. */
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
