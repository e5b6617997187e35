import { useEffect } from 'react';
import { Animated, Easing } from 'react-native';
import { useNativeDriver } from '@/ui/motion';

export type Scales = readonly Animated.Value[];

const FOLLOW_MS = 90;

/** `scaleOf` must stay the same function, because each change restarts the animation. */
export function useFollowedLevel(
  scales: Scales,
  level: number,
  scaleOf: (place: number, level: number) => number,
) {
  useEffect(() => {
    for (const [place, scale] of scales.entries()) {
      Animated.timing(scale, {
        toValue: scaleOf(place, level),
        duration: FOLLOW_MS,
        easing: Easing.out(Easing.quad),
        useNativeDriver,
      }).start();
    }
  }, [scales, level, scaleOf]);
}

type Wave = { readonly top: number; readonly low: number; readonly halfMs: number; readonly apartMs: number };

/** `wave` must stay the same object, because each change restarts the animation. */
export function useWave(scales: Scales, wave: Wave) {
  useEffect(() => {
    const { top, low, halfMs, apartMs } = wave;
    const move = (scale: Animated.Value, toValue: number) =>
      Animated.timing(scale, {
        toValue,
        duration: halfMs,
        easing: Easing.inOut(Easing.quad),
        useNativeDriver,
      });
    const runs = scales.map((scale, place) =>
      Animated.sequence([
        Animated.delay(place * apartMs),
        // With a reset, the bars would jump at each repetition.
        Animated.loop(Animated.sequence([move(scale, top), move(scale, low)]), {
          resetBeforeIteration: false,
        }),
      ]),
    );
    for (const run of runs) run.start();
    return () => {
      for (const run of runs) run.stop();
    };
  }, [scales, wave]);
}
