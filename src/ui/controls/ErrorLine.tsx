import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ErrorLineProps = {
  text: string | null | undefined;
  /** A line stays free for it, so that nothing moves when it comes. */
  keepsRoom?: boolean;
  style?: StyleProp<TextStyle>;
};

/** Why something failed, read out at once. */
export function ErrorLine({ text, keepsRoom = false, style }: ErrorLineProps) {
  const { colors } = useTheme();
  if (!text && !keepsRoom) return null;
  return (
    <Text
      accessibilityRole="alert"
      accessibilityLiveRegion="assertive"
      style={[styles.line, keepsRoom && styles.room, { color: colors.danger }, style]}
    >
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  line: { marginBottom: 12, fontSize: 14, lineHeight: 20 },
  // In the middle of the space between what stands above and below it.
  room: { minHeight: 20, marginTop: -6, marginBottom: 6 },
});
