/*
 * Title and text of a dialog in the theme's colours. Both draw nothing without content, so callers
 * can pass optional strings unchecked and no empty margin is left.
 */
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SheetHeading } from './SheetHeading';

type DialogTitleProps = {
  children?: string;
  lines?: number;
  /** Less space below, because a text follows. */
  tight?: boolean;
};

/**
 * `tight` replaces the margin of 20 below the title by 6.
 */
export function DialogTitle({ children, lines, tight = false }: DialogTitleProps) {
  const { colors } = useTheme();
  if (!children) return null;
  return (
    <SheetHeading numberOfLines={lines} style={[styles.title, tight && styles.close, { color: colors.text }]}>
      {children}
    </SheetHeading>
  );
}

type DialogTextProps = { children?: string; lines?: number; style?: StyleProp<TextStyle> };

export function DialogText({ children, lines, style }: DialogTextProps) {
  const { colors } = useTheme();
  // Comes after the hook, because React needs the same hooks in each render. An empty string
  // counts as no text, too.
  if (!children) return null;
  // The caller's style is last and wins: `ConfirmSheet` lowers the bottom margin from 20 to 12
  // this way.
  return (
    <Text
      numberOfLines={lines}
      // A single line is mostly a file name or an address, whose end matters more than the middle.
      ellipsizeMode={lines === 1 ? 'middle' : 'tail'}
      style={[styles.text, { color: colors.textDim }, style]}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: 20, fontSize: 17, lineHeight: 23, fontWeight: '600', textAlign: 'center' },
  close: { marginBottom: 6 },
  text: { marginBottom: 20, fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
