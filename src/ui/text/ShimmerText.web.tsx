import { StyleSheet } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BAND_SHARE, CROSSING, CYCLE_MS, restingColor, type ShimmerTextProps } from './shimmer';
import { Text } from './Text';

const percent = (share: number) => `${100 * share}%`;

/**
 * A clipped window moves over the label, and the bright text inside moves the other way, so that the text
 * seems to stand still.
 */
const LIGHT = `
.light {
  position: absolute; top: 0; bottom: 0; left: 0; width: ${percent(BAND_SHARE)}; overflow: hidden;
  mask-image: linear-gradient(90deg, transparent, #000, transparent);
  animation: light-window ${CYCLE_MS}ms linear infinite;
}
.light::after {
  content: attr(data-text); position: absolute; top: 0; left: 0; width: ${percent(1 / BAND_SHARE)};
  overflow: hidden; text-overflow: ellipsis;
  animation: light-text ${CYCLE_MS}ms linear infinite;
}
@keyframes light-window {
  0% { transform: translateX(-100%) }
  ${percent(CROSSING)}, 100% { transform: translateX(${percent(1 / BAND_SHARE)}) }
}
@keyframes light-text {
  0% { transform: translateX(${percent(BAND_SHARE)}) }
  ${percent(CROSSING)}, 100% { transform: translateX(-100%) }
}`;

/** Only transforms are animated: animated colors would be repainted in each frame. */
export function ShimmerText({ children, style, numberOfLines = 1 }: ShimmerTextProps) {
  const { colors } = useTheme();
  const isStill = useReducedMotion();
  const color = isStill ? colors.textDim : restingColor(colors);
  return (
    <Text numberOfLines={numberOfLines} style={[style, styles.text, { color }]}>
      {children}
      {!isStill && (
        <>
          <style href="light" precedence="default">
            {LIGHT}
          </style>
          <span aria-hidden className="light" data-text={children} style={{ color: colors.text }} />
        </>
      )}
    </Text>
  );
}

const styles = StyleSheet.create({ text: { flexShrink: 1, position: 'relative' } });
