/*
 * Renders the computed rows of a card in two layouts: large results side by side, and a list with
 * labels on the left and values on the right. Both components take rows whose values are already
 * text and whose keys are set, so nothing is computed or formatted here. The caller decides which
 * rows go where: neither component filters its rows, and both render nothing for an empty list.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import type { UICardRow } from './uiCards';

/** `shown`: the row's value as text. */
export type CardRow = UICardRow & { readonly key: string; readonly shown: string };

/** For one, two, or more results side by side. `fittingCharacters`: number of characters that fit at this font size. */
const HERO_SIZES = [
  { width: '100%', size: 30, fittingCharacters: 18 },
  { width: '46%', size: 22, fittingCharacters: 11 },
  { width: '30%', size: 22, fittingCharacters: 7 },
] as const;

export function HeroRows({ rows }: { rows: readonly CardRow[] }) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  if (!rows.length) return null;
  // Three or more results share the last entry; those that don't fit on a line wrap and grow into
  // the free width.
  const { width, size, fittingCharacters } = HERO_SIZES[rows.length === 1 ? 0 : rows.length === 2 ? 1 : 2];
  return (
    <View style={styles.heroes}>
      {rows.map(({ key, label, shown, note }) => {
        // Shrinks in proportion to the length of the text, but not below 13: of two results, one
        // with 16 characters gets 22 * 11 / 16, rounded to 15. An empty text divides by zero,
        // which gives Infinity, so Math.min keeps the full size. The line height follows `size`
        // instead, so that short and long results are equally high.
        const fontSize = Math.max(13, Math.round(size * Math.min(1, fittingCharacters / shown.length)));
        return (
          <View key={key} style={{ flexGrow: 1, flexBasis: width }}>
            <Text style={look.caption}>{label}</Text>
            <Text
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[styles.hero, { color: colors.text, fontSize, lineHeight: Math.round(size * 1.3) }]}
            >
              {shown}
            </Text>
            {note && <Text style={look.caption}>{note}</Text>}
          </View>
        );
      })}
    </View>
  );
}

export function CardRows({ rows }: { rows: readonly CardRow[] }) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  if (!rows.length) return null;
  return (
    <View style={styles.rows}>
      {rows.map(({ key, label, shown, note, emphasis }) => {
        // Strong rows get a rule above them and the title's type; muted ones differ in color
        // alone, and any other emphasis looks like none.
        const strong = emphasis === 'strong';
        const color = emphasis === 'muted' ? colors.textDim : colors.text;
        return (
          <View key={key} style={strong && styles.strong}>
            {strong && <View style={look.rule} />}
            <View style={styles.row}>
              <Text style={[strong ? look.title : look.line, styles.label, { color }]}>{label}</Text>
              <Text style={[strong ? look.title : look.value, styles.value, { color }]}>{shown}</Text>
            </View>
            {note && <Text style={look.caption}>{note}</Text>}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  heroes: { flexDirection: 'row', flexWrap: 'wrap', gap: space.md },
  hero: { fontWeight: '700', fontVariant: ['tabular-nums'], includeFontPadding: false },
  rows: { gap: space.sm },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: space.md },
  label: { flexShrink: 1 },
  value: { maxWidth: '60%', textAlign: 'right', fontVariant: ['tabular-nums'] },
  strong: { gap: space.sm },
});
