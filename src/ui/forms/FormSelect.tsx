import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { formStyles } from './formStyles';

type FormSelectProps = {
  label: string;
  value: string;
  onPress: () => void;
  leading?: ReactNode;
  inline?: boolean;
};

export function FormSelect({ label, value, onPress, leading, inline = false }: FormSelectProps) {
  const { colors } = useTheme();
  const form = formStyles(colors);
  return (
    <View style={inline ? styles.inline : styles.stacked}>
      <Text style={[form.caption, inline ? styles.captionShare : styles.above]}>{label}</Text>
      <Touchable
        accessibilityLabel={`${label}: ${value}`}
        onPress={onPress}
        style={({ pressed }) => [
          form.box,
          styles.button,
          inline && styles.buttonShare,
          pressed && { backgroundColor: colors.surfaceHi },
        ]}
      >
        {leading}
        <Text style={[form.value, styles.value]}>{value}</Text>
        <Ionicons name="chevron-down" size={18} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

type ChoiceRowProps = {
  label: string;
  detail?: string;
  selected?: boolean;
  onPress: () => void;
  disabled?: boolean;
  leading?: ReactNode;
};

export function ChoiceRow({
  label,
  detail,
  selected = false,
  onPress,
  disabled = false,
  leading,
}: ChoiceRowProps) {
  const { colors } = useTheme();
  const form = formStyles(colors);
  return (
    <Touchable
      accessibilityRole="radio"
      accessibilityState={{ checked: selected, disabled }}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.choice,
        (selected || pressed) && { backgroundColor: colors.surfaceHi },
        disabled && styles.disabled,
      ]}
    >
      {leading}
      <View style={styles.value}>
        <Text numberOfLines={1} style={form.value}>
          {label}
        </Text>
        {!!detail && (
          <Text numberOfLines={1} style={[form.caption, styles.detail]}>
            {detail}
          </Text>
        )}
      </View>
      {selected && <Ionicons name="checkmark" size={19} color={colors.text} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  stacked: { marginBottom: 14 },
  above: { marginBottom: 6 },
  inline: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  captionShare: { flex: 1 },
  buttonShare: { flex: 1.5 },
  button: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  value: { flex: 1, minWidth: 0 },
  choice: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 9,
    paddingHorizontal: 10,
    borderRadius: 10,
  },
  detail: { marginTop: 2 },
  disabled: { opacity: 0.4 },
});
