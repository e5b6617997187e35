/*
 * Drives a shared value through an endless timing animation and restarts it when the easing or the
 * motion setting changes.
 */
import { useEffect } from 'react';
import {
  cancelAnimation,
  type EasingFunction,
  type EasingFunctionFactory,
  type SharedValue,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { useReducedMotion } from '@/platform/screen/reducedMotion';

const CYCLE_MS = 2400;

/** Runs from 0 to 1 in a loop on the UI thread. Stays at 0 with reduced motion. */
export function useLoop(easing: EasingFunction | EasingFunctionFactory): SharedValue<number> {
  const progress = useSharedValue(0);
  const isMotionReduced = useReducedMotion();
  useEffect(() => {
    // Cancelling leaves the value where it was, so each new run starts from 0. An `easing` created
    // on every render would keep restarting the loop.
    progress.set(0);
    if (isMotionReduced) return;
    progress.set(withRepeat(withTiming(1, { duration: CYCLE_MS, easing }), -1));
    return () => cancelAnimation(progress);
  }, [progress, isMotionReduced, easing]);
  return progress;
}
