import { useEffect } from 'react';
import { Animated, Easing } from 'react-native';
import { useNativeDriver } from '@/ui/motion';

export type Scales = readonly Animated.Value[];

const FOLLOW_MS = 90;

/** Moves the bars to the loudness. `scaleOf` must stay the same function: each change restarts the animation. */
export function useFollowedLevel(
  scales: Scales,
  level: number,
  scaleOf: (index: number, level: number) => number,
) {
  useEffect(() => {
    for (const [index, scale] of scales.entries()) {
      Animated.timing(scale, {
        toValue: scaleOf(index, level),
        duration: FOLLOW_MS,
        easing: Easing.out(Easing.quad),
        useNativeDriver,
      }).start();
    }
  }, [scales, level, scaleOf]);
}

/** Each bar swings between `minScale` and `maxScale`, `delayPerBarMs` later than the one before it. */
type Wave = {
  readonly maxScale: number;
  readonly minScale: number;
  readonly halfCycleMs: number;
  readonly delayPerBarMs: number;
};

/** `wave` must stay the same object, because each change restarts the animation. */
export function useWave(scales: Scales, wave: Wave) {
  useEffect(() => {
    const { maxScale, minScale, halfCycleMs, delayPerBarMs } = wave;
    const move = (scale: Animated.Value, toValue: number) =>
      Animated.timing(scale, {
        toValue,
        duration: halfCycleMs,
        easing: Easing.inOut(Easing.quad),
        useNativeDriver,
      });
    const animations = scales.map((scale, index) =>
      Animated.sequence([
        Animated.delay(index * delayPerBarMs),
        // With a reset, the bars would jump at each repetition.
        Animated.loop(Animated.sequence([move(scale, maxScale), move(scale, minScale)]), {
          resetBeforeIteration: false,
        }),
      ]),
    );
    for (const animation of animations) animation.start();
    return () => {
      for (const run of animations) run.stop();
    };
  }, [scales, wave]);
}
