import { StyleSheet } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BAND_SHARE, CROSSING, CYCLE_MS, restingColor, type ShimmerTextProps } from './shimmer';
import { Text } from './Text';

/** The browser has no masked view, but it paints a moving ground through the letters. */
export function ShimmerText({ children, style, numberOfLines = 1 }: ShimmerTextProps) {
  const { colors } = useTheme();
  const resting = restingColor(colors);
  const look = useReducedMotion()
    ? { color: colors.textDim }
    : [
        styles.sweep,
        {
          backgroundColor: resting,
          backgroundImage: `linear-gradient(90deg, ${resting}, ${colors.text}, ${resting})`,
        },
      ];
  return (
    <Text numberOfLines={numberOfLines} style={[style, styles.text, look]}>
      {children}
    </Text>
  );
}

// A ground of 44 % lies before the text at -79 % and behind it at 179 %.
const before = `${(-100 * BAND_SHARE) / (1 - BAND_SHARE)}%`;
const behind = `${100 / (1 - BAND_SHARE)}%`;

const sweep: object = {
  color: 'transparent',
  backgroundClip: 'text',
  backgroundRepeat: 'no-repeat',
  backgroundSize: `${100 * BAND_SHARE}% 100%`,
  animationDuration: `${CYCLE_MS}ms`,
  animationIterationCount: 'infinite',
  animationTimingFunction: 'linear',
  animationKeyframes: {
    '0%': { backgroundPositionX: before },
    [`${100 * CROSSING}%`]: { backgroundPositionX: behind },
    '100%': { backgroundPositionX: behind },
  },
};

// Keyframes are read from style sheets only.
const styles = StyleSheet.create({ text: { flexShrink: 1 }, sweep });
