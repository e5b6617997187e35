import { useLayoutEffect, useState } from 'react';
import { Animated, Easing, type EasingFunction, Platform } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';

/** Browsers don't support native animations, and log a warning. */
export const useNativeDriver = Platform.OS !== 'web';

/**
 * Runs from 0 to 1 again and again. Stays at 0 with reduced motion. On phones, only the animated views are
 * updated, while Reanimated would commit the whole view tree in each frame.
 */
export function useLoop(duration: number, easing: EasingFunction = Easing.linear): Animated.Value {
  const [progress] = useState(() => new Animated.Value(0));
  const isMotionReduced = useReducedMotion();
  // Freezing a page undoes its layout effects, so the loop pauses too.
  useLayoutEffect(() => {
    progress.setValue(0);
    if (isMotionReduced) return;
    // In browsers, lists wait for the end of an "interaction" before they render more rows.
    const cycle = { toValue: 1, duration, easing, useNativeDriver, isInteraction: false };
    const loop = Animated.loop(Animated.timing(progress, cycle));
    loop.start();
    return () => loop.stop();
  }, [progress, isMotionReduced, duration, easing]);
  return progress;
}
