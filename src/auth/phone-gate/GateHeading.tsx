/*
 * Draws the title and the dimmed text below it for the phone gate's form and notice, so that both
 * look alike. Colours come from the current theme, sizes from the fixed styles.
 */
import { StyleSheet } from 'react-native';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function GateHeading({ title, text }: { title: string; text: string }) {
  const { colors } = useTheme();
  return (
    <>
      <SheetHeading style={[styles.title, { color: colors.text }]}>{title}</SheetHeading>
      <Text style={[styles.text, { color: colors.textDim }]}>{text}</Text>
    </>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 26, lineHeight: 33, fontWeight: '700' },
  text: { marginTop: 10, marginBottom: 28, fontSize: 15, lineHeight: 22 },
});
