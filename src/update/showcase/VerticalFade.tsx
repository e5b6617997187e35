/*
 * Draws a gradient in one colour across the full width, from `alpha` at the strong edge to
 * transparent at the other. The caller's style has to give the height and the vertical position.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

const STOPS = 16;

type VerticalFadeProps = {
  style: StyleProp<ViewStyle>;
  /** Red, green and blue, as in "0,0,0". */
  rgb: string;
  alpha: number;
  strongEdge: 'top' | 'bottom';
};

/** Eased, because a linear fade has a visible edge at its end. */
const colorAt = (position: number, { rgb, alpha }: Pick<VerticalFadeProps, 'rgb' | 'alpha'>) =>
  `rgba(${rgb},${(alpha * position * position * (3 - 2 * position)).toFixed(3)})`;

export function VerticalFade({ style, strongEdge, ...color }: VerticalFadeProps) {
  const [first, second, ...more] = Array.from({ length: STOPS }, (_, index) => {
    // Divided by 15, not 16, so that the last stop reaches exactly 1. At index 5 the position is
    // 1/3, eased to 0.259; with `alpha` 0.1 that gives 0.026.
    const position = index / (STOPS - 1);
    return colorAt(strongEdge === 'bottom' ? position : 1 - position, color);
  });
  // Only tells the type checker that there are two colours; with 16 stops it doesn't happen.
  if (first === undefined || second === undefined) return null;
  return <LinearGradient colors={[first, second, ...more]} style={[styles.fade, style]} />;
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
});
