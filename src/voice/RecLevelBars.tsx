import { StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';

type RecLevelBarsProps = {
  /** From 0 to 1, the oldest first. */
  levels: readonly number[];
  compact?: boolean;
  color?: string;
};

const FULL = { row: 42, gap: 3, below: 26, width: 3.5, least: 5, grows: 34 };
const COMPACT = { row: 32, gap: 2, below: 0, width: 3, least: 3, grows: 25 };
const CALM_LEVEL = 0.35;

export function RecLevelBars({
  levels,
  compact = false,
  color = 'rgba(255,255,255,0.92)',
}: RecLevelBarsProps) {
  const calm = useReducedMotion();
  const { row, gap, below, width, least, grows } = compact ? COMPACT : FULL;
  return (
    <View
      style={[styles.row, { height: row, gap, marginBottom: below }, compact && styles.wide]}
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      aria-hidden
    >
      {levels.map((level, place) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
          key={place}
          style={[
            styles.bar,
            {
              width,
              backgroundColor: color,
              height: Math.round(least + (calm ? CALM_LEVEL : level) * grows),
            },
          ]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  wide: { alignSelf: 'stretch' },
  bar: { borderRadius: 2 },
});
