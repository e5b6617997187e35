/*
 * Draws one labelled text input in the look of the sign-in cards, as a tall box for several lines
 * or a LineInput for one. Both variants share the same props, but only the tall box gets its focus
 * ring from here.
 */
import type { Ref } from 'react';
import { StyleSheet } from 'react-native';
import { formStyles } from '@/ui/forms/formStyles';
import { LineInput } from '@/ui/forms/LineInput';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { TextInput, type TextInputHandle, type TextInputProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type BrowserFormFieldProps = Omit<TextInputProps, 'style' | 'ref' | 'accessibilityLabel'> & {
  ref?: Ref<TextInputHandle>;
  label: string;
};

export function BrowserFormField({ ref, label, multiline, ...field }: BrowserFormFieldProps) {
  const { colors } = useTheme();
  const { box } = formStyles(colors);
  const { ring, listeners } = useFocusRing();
  // The order matters: callers can override the defaults above `...field`, but not the
  // accessibility label below it, which always equals `label`.
  const input = {
    autoCapitalize: 'none',
    autoCorrect: false,
    spellCheck: false,
    placeholderTextColor: colors.textFaint,
    ...field,
    accessibilityLabel: label,
  } as const;
  return multiline ? (
    <TextInput
      ref={ref}
      {...input}
      {...listeners}
      multiline
      style={[box, styles.text, { color: colors.text }, ring]}
    />
  ) : (
    <LineInput ref={ref} {...input} style={[box, styles.line]} />
  );
}

const styles = StyleSheet.create({
  line: { paddingVertical: 0 },
  text: { minHeight: 76, fontSize: 16, textAlignVertical: 'top' },
});
