import { useEffect } from 'react';
import { Platform, type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { announce } from '@/platform/screen/announce';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ErrorLineProps = {
  text: string | null | undefined;
  /** Reserves the line's height while there is no error, so that the layout doesn't jump. */
  reservesHeight?: boolean;
  /** Not announced by screen readers, for example because the error belongs to an old reply. */
  quiet?: boolean;
  style?: StyleProp<TextStyle>;
};

export function ErrorLine({ text, reservesHeight = false, quiet = false, style }: ErrorLineProps) {
  const { colors } = useTheme();
  useEffect(() => {
    // TalkBack ignores the alert role of a text that has just been mounted.
    if (text && !quiet && Platform.OS === 'android') announce(text);
  }, [text, quiet]);
  if (!text && !reservesHeight) return null;
  return (
    <Text
      accessibilityRole={quiet ? undefined : 'alert'}
      style={[styles.line, reservesHeight && styles.reserved, { color: colors.danger }, style]}
    >
      {text}
    </Text>
  );
}

/** An error of a header button, shown below the header, where it stays visible while the page scrolls. */
export const HeaderError = ({ text }: Pick<ErrorLineProps, 'text'>) => (
  <ErrorLine text={text} style={styles.belowHeader} />
);

const styles = StyleSheet.create({
  belowHeader: { width: '100%', maxWidth: 600, alignSelf: 'center', marginTop: 8, paddingHorizontal: 20 },
  line: { marginBottom: 12, fontSize: 14, lineHeight: 20 },
  reserved: { minHeight: 20, marginTop: -6, marginBottom: 6 },
});
