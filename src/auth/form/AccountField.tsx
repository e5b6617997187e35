/*
 * Draws a labelled text input for account forms. The props of LineInput pass through, except that
 * this component sets the box style itself and takes `disabled` in place of `editable`. The
 * visible label is also the default accessibility label.
 */
import { StyleSheet, View } from 'react-native';
import { LineInput, type LineInputProps } from '@/ui/forms/LineInput';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';

export type AccountFieldProps = Omit<LineInputProps, 'style' | 'editable' | 'value'> & {
  label: string;
  value: string;
  disabled: boolean;
  /** True on pages whose background has the same colour as cards. */
  onPlainPage?: boolean;
  /**
   * Colours only the label; the input isn't told.
   */
  invalid?: boolean;
};

/**
 * Order matters in the props of LineInput: those before `...input` are defaults that a caller can
 * replace, while `editable` and `style` come after it and win.
 */
export function AccountField({
  label,
  disabled,
  onPlainPage = false,
  invalid = false,
  ...input
}: AccountFieldProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.field}>
      <Text style={[styles.label, { color: invalid ? colors.danger : colors.textDim }]}>{label}</Text>
      <LineInput
        accessibilityLabel={label}
        autoCapitalize="none"
        autoCorrect={false}
        {...input}
        editable={!disabled}
        style={[styles.box, onPlainPage ? { backgroundColor: colors.surface } : pageCard(colors)]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { marginBottom: 12 },
  label: { marginBottom: 8, marginHorizontal: 16, fontSize: 13, lineHeight: 18 },
  box: { minHeight: 52, paddingHorizontal: 16, borderRadius: radius.xl },
});
