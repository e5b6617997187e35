import { useEffect } from 'react';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useTheme } from '@/ui/theme/ThemeProvider';

export type StatusTone = 'live' | 'attention' | 'working' | 'idle';

const PULSE = { ms: 650, minOpacity: 0.3 };

export function StatusDot({ tone, size = 7 }: { tone: StatusTone; size?: number }) {
  const { colors } = useTheme();
  const prefersReducedMotion = useReducedMotion();
  const isPulsing = tone === 'working' && !prefersReducedMotion;
  const opacity = useSharedValue(1);
  useEffect(() => {
    if (!isPulsing) return;
    opacity.set(withRepeat(withTiming(PULSE.minOpacity, { duration: PULSE.ms }), -1, true));
    return () => {
      cancelAnimation(opacity);
      opacity.set(1);
    };
  }, [opacity, isPulsing]);
  const pulse = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  const backgroundColor = {
    live: colors.success,
    attention: colors.warning,
    working: colors.text,
    idle: colors.textFaint,
  }[tone];
  return (
    <Animated.View style={[{ width: size, height: size, borderRadius: size / 2, backgroundColor }, pulse]} />
  );
}
