/*
 * Draws a label above a text input: a `TextInput` for several lines, otherwise a `LineInput`, both
 * fed from one set of props. The text belongs to the caller: typing goes out through `onChange`
 * and comes back as `value`.
 */
import { useState } from 'react';
import { type KeyboardTypeOptions, StyleSheet, View } from 'react-native';
import { Text, TextInput } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { formStyles } from './formStyles';
import { LineInput } from './LineInput';
import { useFocusRing } from './useFocusRing';
import { useHoldAppUpdates } from './useHoldAppUpdates';

type FormFieldProps = {
  label: string;
  value: string;
  onChange: (text: string) => void;
  /**
   * Reaches only the one-line input; with `multiline` it is never called.
   */
  onSubmit?: () => void;
  multiline?: boolean;
  maxLength?: number;
  keyboardType?: KeyboardTypeOptions;
  placeholder?: string;
  disabled?: boolean;
};

export function FormField({
  label,
  onChange,
  onSubmit,
  multiline,
  disabled = false,
  ...field
}: FormFieldProps) {
  const { colors } = useTheme();
  const { caption, box } = formStyles(colors);
  const { ring, listeners } = useFocusRing();
  const [isTyped, setTyped] = useState(false);
  // Text that was filled in beforehand doesn't count, as only typing sets `isTyped`. That flag
  // stays set, but emptying the field makes the condition false again.
  useHoldAppUpdates(isTyped && Boolean(field.value));
  const input = {
    ...field,
    editable: !disabled,
    accessibilityLabel: label,
    accessibilityState: { disabled },
    onChangeText: (text: string) => {
      // A change that still arrives while disabled neither reaches the caller nor counts as
      // typing.
      if (disabled) return;
      setTyped(true);
      onChange(text);
    },
  };
  return (
    <View style={styles.field}>
      <Text style={[caption, styles.above]}>{label}</Text>
      {multiline ? (
        <TextInput
          {...input}
          {...listeners}
          multiline
          placeholderTextColor={colors.textFaint}
          style={[box, styles.area, { color: colors.text }, ring]}
        />
      ) : (
        <LineInput
          {...input}
          {...(onSubmit && { onSubmitEditing: onSubmit, submitBehavior: 'submit', returnKeyType: 'done' })}
          style={[box, styles.line]}
        />
      )}
    </View>
  );
}

/**
 * Android centres the text of a tall input unless `textAlignVertical` is `top`.
 */
const styles = StyleSheet.create({
  field: { marginBottom: 14 },
  above: { marginBottom: 6 },
  line: { paddingVertical: 0 },
  area: { minHeight: 88, fontSize: 16, textAlignVertical: 'top' },
});
