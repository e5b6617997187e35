/*
 * Draws an amount used out of a total as a percentage, as figures and as a bar, which can show
 * part of the used amount in a second colour. If either amount is null, both texts become a dash
 * and the bar stays empty.
 */
import { StyleSheet, View } from 'react-native';
import { progressBar } from '@/ui/controls/progressBar';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type UsageMeterProps = {
  label: string;
  used: number | null;
  total: number | null;
  format: (amount: number) => string;
  /** Text for the percentage, if the label doesn't say that the used part is meant. */
  formatPercent?: (percent: number) => string;
  footer?: string;
  /** The part of `used` that is drawn in a second colour. */
  secondary?: number;
};

export function UsageMeter({
  label,
  used,
  total,
  format,
  formatPercent = (percent) => `${percent}%`,
  footer,
  secondary = 0,
}: UsageMeterProps) {
  const { colors } = useTheme();
  // Compares with null rather than testing for truth, because 0 used is a known amount and must be
  // shown as such.
  const isKnown = used !== null && total !== null;
  // A total of 0 gives 0% instead of a division by zero. The result is limited to 0 to 100, so 120
  // used of 100 fills the bar, while the figures still read 120 / 100.
  const percentOf = (amount: number) => (total ? Math.max(0, Math.min(100, (amount / total) * 100)) : 0);
  const percent = isKnown ? percentOf(used) : 0;
  // The second colour is a part of the used amount, not an addition to it, so it can't exceed
  // `percent`. With 30 used of 100 and a `secondary` of 10, the bar is 20% in the first colour and
  // 10% in the second, which together make 30%.
  const secondaryPercent = Math.min(percent, isKnown ? percentOf(secondary) : 0);
  // Only the text is rounded: 99.6 reads 100%, while the bar ends slightly before its edge. For
  // unknown amounts, progressBar gets undefined rather than 0, which would claim that nothing is
  // used.
  return (
    <View style={styles.meter}>
      <View style={styles.head}>
        <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
        <Text style={[styles.percent, { color: colors.textDim }]}>
          {isKnown ? formatPercent(Math.round(percent)) : '—'}
        </Text>
      </View>
      <Text style={[styles.figures, { color: colors.text }]}>
        {isKnown ? format(used) : '—'}
        {isKnown && <Text style={[styles.total, { color: colors.textDim }]}>{` / ${format(total)}`}</Text>}
      </Text>
      <View
        {...progressBar(label, isKnown ? percent : undefined)}
        style={[styles.bar, { backgroundColor: colors.borderHi }]}
      >
        <View style={{ width: `${percent - secondaryPercent}%`, backgroundColor: colors.text }} />
        <View style={{ width: `${secondaryPercent}%`, backgroundColor: colors.textDim }} />
      </View>
      {!!footer && <Text style={[styles.footer, { color: colors.textDim }]}>{footer}</Text>}
    </View>
  );
}

/**
 * The bar clips its two square segments to its rounded corners, which is why it needs `overflow:
 * 'hidden'`.
 */
const styles = StyleSheet.create({
  meter: { gap: 8 },
  head: { flexDirection: 'row', gap: 12 },
  label: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  percent: { fontSize: 14, lineHeight: 22 },
  figures: { fontSize: 24, lineHeight: 32, fontWeight: '600' },
  total: { fontSize: 14, lineHeight: 20, fontWeight: '400' },
  bar: { height: 6, flexDirection: 'row', borderRadius: 3, overflow: 'hidden' },
  footer: { fontSize: 14, lineHeight: 20 },
});
