/*
 * Draws a round dot whose colour tells a state, and lets it fade in and out while the tone is
 * `working`. The other tones skip the animated wrapper, so no loop runs for them.
 */
import { type ReactNode, useMemo } from 'react';
import { Animated, Easing, View } from 'react-native';
import { useLoop } from '@/ui/motion';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type StatusTone = 'live' | 'attention' | 'working' | 'idle';

const PULSE_MS = 1300;
const MIN_OPACITY = 0.3;
const easeInOut = Easing.inOut(Easing.quad);
/**
 * Turns a run from 0 to 1 into a way up and back: 0 gives 0, 0.25 gives 0.5, 0.5 gives 1, and 1
 * gives 0 again. Start and end match, so the loop repeats without a jump.
 */
const thereAndBack = (time: number) => easeInOut(1 - Math.abs(2 * time - 1));

export function StatusDot({ tone, size = 7 }: { tone: StatusTone; size?: number }) {
  const { colors } = useTheme();
  const backgroundColor = {
    live: colors.success,
    attention: colors.warning,
    working: colors.text,
    idle: colors.textFaint,
  }[tone];
  const dot = <View style={{ width: size, height: size, borderRadius: size / 2, backgroundColor }} />;
  return tone === 'working' ? <Pulse>{dot}</Pulse> : dot;
}

function Pulse({ children }: { children: ReactNode }) {
  const progress = useLoop(PULSE_MS, thereAndBack);
  // Progress 0 is fully opaque and 1 is the faintest point, so 0.5 gives an opacity of 0.65.
  const opacity = useMemo(
    () => progress.interpolate({ inputRange: [0, 1], outputRange: [1, MIN_OPACITY] }),
    [progress],
  );
  return <Animated.View style={{ opacity }}>{children}</Animated.View>;
}
