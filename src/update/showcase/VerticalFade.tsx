import { LinearGradient } from 'expo-linear-gradient';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

const STOPS = 16;

type VerticalFadeProps = {
  style: StyleProp<ViewStyle>;
  /** Red, green and blue, as in "0,0,0". */
  rgb: string;
  alpha: number;
  strong: 'top' | 'bottom';
};

/** Eased, because a linear fade has a visible edge at its end. */
const colourAt = (place: number, { rgb, alpha }: Pick<VerticalFadeProps, 'rgb' | 'alpha'>) =>
  `rgba(${rgb},${(alpha * place * place * (3 - 2 * place)).toFixed(3)})`;

export function VerticalFade({ style, strong, ...colour }: VerticalFadeProps) {
  const [first, second, ...more] = Array.from({ length: STOPS }, (_, index) => {
    const place = index / (STOPS - 1);
    return colourAt(strong === 'bottom' ? place : 1 - place, colour);
  });
  if (first === undefined || second === undefined) return null;
  return <LinearGradient colors={[first, second, ...more]} style={[styles.fade, style]} />;
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
});
