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

/** How wide the coloured ring is, and how wide it is where the light passes. */
const RING_WIDTH = 1.5;
const LIGHT_RING_WIDTH = 3;
/** An effort that was chosen longer ago doesn't start the light, for instance on a screen that opens later. */
const MAX_IGNITE_AGE_MS = 1500;
const SWEEP_DELAY_MS = 420;
const SWEEP_MS = 1300;

const LIGHT_STOPS = [0, 0.28, 0.5, 0.72, 1] as const;
/** A gradient that is brightest in the middle. `rgb`: "124,58,217". */
const lightColors = (rgb: string) =>
  [`rgba(${rgb},0)`, `rgba(${rgb},0.45)`, `rgba(${rgb},0.9)`, `rgba(${rgb},0.45)`, `rgba(${rgb},0)`] as const;
const LIGHT_COLORS = { light: lightColors('124,58,217'), dark: lightColors('255,255,255') };

type UltraComposerRingProps = {
  /** When the highest effort was chosen, in milliseconds; 0: never. Each new value makes a light cross the ring. */
  ignite: number;
  /** The colour of the card. */
  background?: string;
  /** How far the ring reaches over the edges of the card, in points. */
  outset?: number;
  radius?: number;
};

/** Must be the card's first child, so that the content is above it. */
export function UltraComposerRing({ ignite, background, outset = 0, radius = 20 }: UltraComposerRingProps) {
  const { colors, scheme } = useTheme();
  const [width, setWidth] = useState(0);
  const sweep = useSweep(ignite);
  const lightWidth = Math.max(72, 0.3 * width);
  const end = Math.max(width, 1);
  const lightPosition = useAnimatedStyle(() => ({
    transform: [{ translateX: interpolate(sweep.progress.get(), [0, 1], [-lightWidth, end]) }],
  }));

  /** Covers everything except for a ring of this width. */
  const coverInside = (ringWidth: number) => ({
    top: ringWidth,
    right: ringWidth,
    bottom: ringWidth,
    left: ringWidth,
    borderRadius: radius - ringWidth,
    backgroundColor: background ?? (scheme === 'dark' ? colors.surface : colors.bg),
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
      <View style={[styles.cover, coverInside(RING_WIDTH)]} />
      {sweep.isRunning && width > 0 && (
        <>
          <Animated.View style={[styles.light, { width: lightWidth }, lightPosition]}>
            <LinearGradient
              colors={LIGHT_COLORS[scheme]}
              locations={LIGHT_STOPS}
              start={[0, 0]}
              end={[1, 0]}
              style={styles.fill}
            />
          </Animated.View>
          <View style={[styles.cover, coverInside(LIGHT_RING_WIDTH)]} />
        </>
      )}
    </View>
  );
}

/** Moves the light across the ring once for each new `ignite`. `progress` goes from 0 to 1. */
function useSweep(ignite: number) {
  const [isRunning, setRunning] = useState(false);
  const progress = useSharedValue(0);
  useEffect(() => {
    if (!ignite || Date.now() - ignite > MAX_IGNITE_AGE_MS) return;
    let cancelled = false;
    let endTimer: ReturnType<typeof setTimeout> | undefined;
    const start = (reducedMotion: boolean) => {
      if (cancelled || reducedMotion) return;
      progress.set(0);
      setRunning(true);
      const timing = { duration: SWEEP_MS, easing: Easing.inOut(Easing.cubic) };
      progress.set(withDelay(SWEEP_DELAY_MS, withTiming(1, timing)));
      endTimer = setTimeout(() => setRunning(false), SWEEP_DELAY_MS + SWEEP_MS);
    };
    isMotionReduced().then(start, () => {});
    return () => {
      cancelled = true;
      clearTimeout(endTimer);
      cancelAnimation(progress);
      setRunning(false);
    };
  }, [ignite, progress]);
  return { isRunning, progress };
}

/** For the card around the ring. Its own border is invisible in both schemes, so the scheme has no effect. */
export const ultraCardStyle = (_scheme: Scheme) => styles.card;

const styles = StyleSheet.create({
  ring: { position: 'absolute', overflow: 'hidden' },
  cover: { position: 'absolute' },
  light: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  fill: { flex: 1 },
  card: { borderColor: 'transparent' },
});
