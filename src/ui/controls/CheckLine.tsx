/*
 * Draws a checkbox with its label, where the whole row can be pressed. The parent keeps the state
 * and receives the inverted value through `onChange`; until it passes that back, the icon stays
 * the same.
 */
import { StyleSheet } from 'react-native';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PressArea } from './PressArea';

type CheckLineProps = {
  label: string;
  checked: boolean;
  disabled?: boolean;
  onChange: (checked: boolean) => void;
};

export function CheckLine({ label, checked, disabled = false, onChange }: CheckLineProps) {
  const { colors } = useTheme();
  return (
    <PressArea
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      accessibilityState={{ checked, disabled }}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      style={styles.row}
    >
      <Ionicons name={checked ? 'checkbox' : 'square-outline'} size={20} color={colors.text} />
      <Text style={[styles.label, { color: colors.textDim }]}>{label}</Text>
    </PressArea>
  );
}

/**
 * `flexShrink` lets a long label wrap beside the icon instead of running out of the row.
 */
const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
});
