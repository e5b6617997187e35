import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, PanResponder, type PanResponderGestureState } from 'react-native';
import { keyboard } from '@/platform/screen/keyboard';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';

// Distances in points, speed in points per millisecond.
const RISE_DISTANCE = 320;
const RISE_MS = 240;
const FADE_MS = 180;
const SLIDE_OUT_MS = 160;
/** If the parent hasn't hidden the sheet this long after a closing drag, the sheet slides back. */
const HIDE_MS = 100;

const START_DISTANCE = 6;
const CLOSE_DISTANCE = 56;
const CLOSE_SPEED = 0.9;

export const dragCloses = ({ dy, vy }: Pick<PanResponderGestureState, 'dy' | 'vy'>) =>
  dy >= CLOSE_DISTANCE || vy > CLOSE_SPEED;

type SheetMotionOptions = {
  visible: boolean;
  /** How far the sheet slides until it is off screen, in points. */
  distance: number;
  onClose: () => void;
  canDrag?: () => boolean;
};

/** Slides a sheet up when it opens, and lets the user close it by dragging it down. */
export function useSheetMotion(options: SheetMotionOptions) {
  const { visible } = options;
  const reducedMotion = useReducedMotion();
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });

  const [motion] = useState(() => {
    const fade = new Animated.Value(0);
    const rise = new Animated.Value(0);
    const drag = new Animated.Value(0);

    const springBack = () =>
      Animated.spring(drag, { toValue: 0, speed: 24, bounciness: 0, useNativeDriver }).start();

    function slideOut() {
      const { distance } = latest.current;
      keyboard.dismiss();
      Animated.timing(drag, { toValue: distance, duration: SLIDE_OUT_MS, useNativeDriver }).start(
        ({ finished }) => {
          if (!finished) return;
          latest.current.onClose();
          setTimeout(() => latest.current.visible && springBack(), HIDE_MS);
        },
      );
    }

    const responder = PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) =>
        dy > START_DISTANCE && dy > Math.abs(dx) && latest.current.canDrag?.() !== false,
      onPanResponderGrant: () => drag.stopAnimation(),
      onPanResponderMove: (_, { dy }) => drag.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_, gesture) => (dragCloses(gesture) ? slideOut() : springBack()),
      onPanResponderTerminate: springBack,
      onPanResponderTerminationRequest: () => true,
    });

    const riseOffset = rise.interpolate({ inputRange: [0, 1], outputRange: [RISE_DISTANCE, 0] });
    return { fade, rise, drag, offset: Animated.add(riseOffset, drag), dragHandlers: responder.panHandlers };
  });

  useEffect(() => {
    const { fade, rise, drag } = motion;
    drag.setValue(0);
    fade.setValue(visible && reducedMotion ? 1 : 0);
    rise.setValue(visible && reducedMotion ? 1 : 0);
    if (!visible || reducedMotion) return;
    const opening = Animated.parallel([
      Animated.timing(fade, {
        toValue: 1,
        duration: FADE_MS,
        easing: Easing.out(Easing.quad),
        useNativeDriver,
      }),
      Animated.timing(rise, {
        toValue: 1,
        duration: RISE_MS,
        easing: Easing.out(Easing.cubic),
        useNativeDriver,
      }),
    ]);
    opening.start();
    return opening.stop;
  }, [visible, reducedMotion, motion]);

  return motion;
}
