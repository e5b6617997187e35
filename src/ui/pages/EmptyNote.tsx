import { StyleSheet } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function EmptyNote({ text }: { text: string }) {
  const { colors, font } = useTheme();
  return <Text style={[font.label, styles.none, { color: colors.textDim }]}>{text}</Text>;
}

const styles = StyleSheet.create({
  none: { paddingHorizontal: 16, paddingVertical: 48, textAlign: 'center' },
});
