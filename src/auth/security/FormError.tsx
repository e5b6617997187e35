/*
 * Shows an error in the danger colour and marks it as an alert for screen readers; an empty text
 * renders nothing, not even the margin.
 */
import { StyleSheet } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function FormError({ text }: { text: string }) {
  const { colors } = useTheme();
  if (!text) return null;
  return (
    <Text accessibilityRole="alert" style={[styles.error, { color: colors.danger }]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  error: { marginHorizontal: 16, marginBottom: 16, fontSize: 14, lineHeight: 20 },
});
