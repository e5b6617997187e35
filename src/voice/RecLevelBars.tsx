import { StyleSheet, View } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';

type RecLevelBarsProps = {
  /** From 0 to 1, the oldest first. */
  levels: readonly number[];
  compact?: boolean;
  color?: string;
};

/** In points. A bar is `minHeight` high in silence, and higher by `levelHeight` at the loudest. */
const LARGE_SIZE = { rowHeight: 42, gap: 3, marginBottom: 26, barWidth: 3.5, minHeight: 5, levelHeight: 34 };
const COMPACT_SIZE = { rowHeight: 32, gap: 2, marginBottom: 0, barWidth: 3, minHeight: 3, levelHeight: 25 };
/** For people who have turned off animations. */
const STILL_LEVEL = 0.35;

/** Shows how loud a recording has been during the last seconds. */
export function RecLevelBars({
  levels,
  compact = false,
  color = 'rgba(255,255,255,0.92)',
}: RecLevelBarsProps) {
  const isStill = useReducedMotion();
  const { rowHeight, gap, marginBottom, barWidth, minHeight, levelHeight } = compact
    ? COMPACT_SIZE
    : LARGE_SIZE;
  return (
    <View
      style={[styles.row, { height: rowHeight, gap, marginBottom }, compact && styles.wide]}
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      aria-hidden
    >
      {levels.map((level, index) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
          key={index}
          style={[
            styles.bar,
            {
              width: barWidth,
              backgroundColor: color,
              height: Math.round(minHeight + (isStill ? STILL_LEVEL : level) * levelHeight),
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
