import { useEffect } from 'react';
import { Platform, type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { announce } from '@/platform/screen/announce';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ErrorLineProps = {
  text: string | null | undefined;
  /** A line stays free for it, so that nothing moves when it comes. */
  keepsRoom?: boolean;
  /** It may have been said long ago, as in an old reply: nobody is told again. */
  quiet?: boolean;
  style?: StyleProp<TextStyle>;
};

/** Why something failed, read out at once. */
export function ErrorLine({ text, keepsRoom = false, quiet = false, style }: ErrorLineProps) {
  const { colors } = useTheme();
  useEffect(() => {
    // There an alert is only heard when it was on the screen before.
    if (text && !quiet && Platform.OS === 'android') announce(text);
  }, [text, quiet]);
  if (!text && !keepsRoom) return null;
  return (
    <Text
      accessibilityRole={quiet ? undefined : 'alert'}
      style={[styles.line, keepsRoom && styles.room, { color: colors.danger }, style]}
    >
      {text}
    </Text>
  );
}

/** Why the button of a page's header failed: in sight, however far the page below is scrolled. */
export const HeaderError = ({ text }: Pick<ErrorLineProps, 'text'>) => (
  <ErrorLine text={text} style={styles.belowHeader} />
);

const styles = StyleSheet.create({
  belowHeader: { width: '100%', maxWidth: 600, alignSelf: 'center', marginTop: 8, paddingHorizontal: 20 },
  line: { marginBottom: 12, fontSize: 14, lineHeight: 20 },
  // In the middle of the space between what stands above and below it.
  room: { minHeight: 20, marginTop: -6, marginBottom: 6 },
});
