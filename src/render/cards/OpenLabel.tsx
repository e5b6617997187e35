import { StyleSheet } from 'react-native';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from './cardStyles';

export function OpenLabel({ label }: { label: string }) {
  const { colors } = useTheme();
  return (
    <Text style={[cardStyles(colors).value, styles.label, { borderColor: colors.borderHi }]}>{label}</Text>
  );
}

const styles = StyleSheet.create({
  label: { paddingHorizontal: space.md, paddingVertical: 5, borderWidth: 1, borderRadius: radius.sm },
});
