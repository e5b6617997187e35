import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ErrorLineProps = { text: string | null | undefined; style?: StyleProp<TextStyle> };

/** Why something failed, read out at once. Nothing without a text. */
export function ErrorLine({ text, style }: ErrorLineProps) {
  const { colors } = useTheme();
  if (!text) return null;
  return (
    <Text
      accessibilityRole="alert"
      accessibilityLiveRegion="assertive"
      style={[styles.line, { color: colors.danger }, style]}
    >
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({ line: { marginBottom: 12, fontSize: 14, lineHeight: 20 } });
