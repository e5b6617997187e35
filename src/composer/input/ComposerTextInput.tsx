import { TextInput, type TextInputProps } from '@/ui/text/Text';
import type { FileTaker } from './givenFiles';

type Replaced = 'multiline' | 'onSubmitEditing' | 'submitBehavior' | 'onContentSizeChange';

export type ComposerTextInputProps = Omit<TextInputProps, Replaced> &
  FileTaker & {
    value: string;
    /** What the text needs, with the field's padding. */
    onContentHeight?: (height: number) => void;
    /** Enter at a desk; with Shift it makes a new line, as every Enter does on a phone. */
    onSubmit?: () => void;
  };

/** The field in which a message is written. It grows and shrinks with its text. */
export const ComposerTextInput = ({
  onContentHeight,
  onSubmit: _,
  onFiles: __,
  onFilesComing: ___,
  onFilesLost: ____,
  ...input
}: ComposerTextInputProps) => (
  <TextInput
    {...input}
    multiline
    onContentSizeChange={({ nativeEvent }) => onContentHeight?.(nativeEvent.contentSize.height)}
  />
);
