import {
  cancelAnimation,
  Easing,
  ReduceMotion,
  type WithSpringConfig,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { DrawerPort } from './drawerMachine';
import { type Motion, SETTLE_SPRING } from './drawerMotion';
import { drawerProgress } from './drawerProgress';

const SPRING = {
  ...SETTLE_SPRING,
  overshootClamping: true,
  reduceMotion: ReduceMotion.Never,
} satisfies WithSpringConfig;

function animate(target: 0 | 1, motion: Motion, onEnd: () => void) {
  const ended = (finished?: boolean) => {
    'worklet';
    if (finished) scheduleOnRN(onEnd);
  };
  drawerProgress.value =
    motion.kind === 'spring'
      ? withSpring(target, { ...SPRING, velocity: motion.velocity }, ended)
      : withTiming(
          target,
          {
            duration: motion.duration,
            easing: motion.easing === 'out' ? Easing.out(Easing.cubic) : Easing.in(Easing.cubic),
          },
          ended,
        );
}

let nextStart: ReturnType<typeof requestAnimationFrame> = 0;

export const drawerPort: DrawerPort = {
  start(...animation) {
    cancelAnimationFrame(nextStart);
    // The panel is mounted in this frame. An animation started now would be nearly over before the panel
    // appears.
    nextStart = requestAnimationFrame(() => animate(...animation));
  },
  stop() {
    cancelAnimationFrame(nextStart);
    cancelAnimation(drawerProgress);
    return drawerProgress.value;
  },
  set(position) {
    drawerProgress.value = position;
  },
};
