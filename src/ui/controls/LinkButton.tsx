import { StyleSheet } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PressArea } from './PressArea';

type LinkButtonProps = { label: string; onPress: () => void; role?: 'button' | 'link' };

export function LinkButton({ label, onPress, role = 'button' }: LinkButtonProps) {
  const { colors } = useTheme();
  return (
    <PressArea
      accessibilityRole={role}
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [styles.area, pressed && styles.pressed]}
    >
      <Text style={[styles.label, { color: colors.textDim }]}>{label}</Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  area: { minHeight: 44, paddingHorizontal: 8, justifyContent: 'center' },
  pressed: { opacity: 0.6 },
  label: { fontSize: 14, lineHeight: 20, textAlign: 'center', textDecorationLine: 'underline' },
});
