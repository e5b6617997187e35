import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { isMotionReduced } from '@/platform/screen/reducedMotion';
import type { Scheme } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ULTRA_COLORS } from './ultraColors';

const RIM = 1.5;
const CREST_RIM = 3;
const IGNITES_FOR_MS = 1500;
const SWEEP_DELAY_MS = 420;
const SWEEP_MS = 1300;

const CREST_STOPS = [0, 0.28, 0.5, 0.72, 1] as const;
const crestOf = (rgb: string) =>
  [`rgba(${rgb},0)`, `rgba(${rgb},0.45)`, `rgba(${rgb},0.9)`, `rgba(${rgb},0.45)`, `rgba(${rgb},0)`] as const;
const CREST = { light: crestOf('124,58,217'), dark: crestOf('255,255,255') };

type UltraComposerRingProps = {
  /** When the highest effort was chosen; 0: never. Each new value makes a light run around the card once. */
  ignite: number;
  background?: string;
  outset?: number;
  radius?: number;
};

/** Must be the card's first child, so that the content is above it. */
export function UltraComposerRing({ ignite, background, outset = 0, radius = 20 }: UltraComposerRingProps) {
  const { colors, scheme } = useTheme();
  const [width, setWidth] = useState(0);
  const sweep = useSweep(ignite);
  const crest = Math.max(72, 0.3 * width);
  const end = Math.max(width, 1);
  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: interpolate(sweep.travel.get(), [0, 1], [-crest, end]) }],
  }));

  const ground = background ?? (scheme === 'dark' ? colors.surface : colors.bg);
  const inside = (rim: number) => ({
    top: rim,
    right: rim,
    bottom: rim,
    left: rim,
    borderRadius: radius - rim,
    backgroundColor: ground,
  });
  const { blue, violet, magenta } = ULTRA_COLORS[scheme];
  return (
    <View
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      pointerEvents="none"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[
        styles.ring,
        { top: -outset, right: -outset, bottom: -outset, left: -outset, borderRadius: radius },
      ]}
    >
      <LinearGradient
        colors={[blue, violet, magenta]}
        start={[0, 0]}
        end={[1, 1]}
        style={StyleSheet.absoluteFill}
      />
      <View style={[styles.layer, inside(RIM)]} />
      {sweep.runs && width > 0 && (
        <>
          <Animated.View style={[styles.crest, { width: crest }, moved]}>
            <LinearGradient
              colors={CREST[scheme]}
              locations={CREST_STOPS}
              start={[0, 0]}
              end={[1, 0]}
              style={styles.fill}
            />
          </Animated.View>
          <View style={[styles.layer, inside(CREST_RIM)]} />
        </>
      )}
    </View>
  );
}

/** Only recent changes start the light, so that a screen that is opened later stays calm. */
function useSweep(ignite: number) {
  const [runs, setRuns] = useState(false);
  const travel = useSharedValue(0);
  useEffect(() => {
    if (!ignite || Date.now() - ignite > IGNITES_FOR_MS) return;
    let over = false;
    let end: ReturnType<typeof setTimeout> | undefined;
    const run = (reduced: boolean) => {
      if (over || reduced) return;
      travel.set(0);
      setRuns(true);
      const timing = { duration: SWEEP_MS, easing: Easing.inOut(Easing.cubic) };
      travel.set(withDelay(SWEEP_DELAY_MS, withTiming(1, timing)));
      end = setTimeout(() => setRuns(false), SWEEP_DELAY_MS + SWEEP_MS);
    };
    isMotionReduced().then(run, () => {});
    return () => {
      over = true;
      clearTimeout(end);
      cancelAnimation(travel);
      setRuns(false);
    };
  }, [ignite, travel]);
  return { runs, travel };
}

export const ultraCardStyle = (_scheme: Scheme) => styles.card;

const styles = StyleSheet.create({
  ring: { position: 'absolute', overflow: 'hidden' },
  layer: { position: 'absolute' },
  crest: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  fill: { flex: 1 },
  card: { borderColor: 'transparent' },
});
