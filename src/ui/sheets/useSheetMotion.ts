import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, PanResponder, type PanResponderGestureState } from 'react-native';
import { keyboard } from '@/platform/screen/keyboard';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';

const RISE = 320;
const RISE_MS = 240;
const FADE_MS = 180;
const RUN_OUT_MS = 160;
/** If the parent hasn't hidden the sheet this long after a closing drag, the sheet slides back. */
const HIDE_MS = 100;

const CLAIM_DISTANCE = 6;
const CLOSE_DISTANCE = 56;
const CLOSE_SPEED = 0.9;

export const dragCloses = ({ dy, vy }: Pick<PanResponderGestureState, 'dy' | 'vy'>) =>
  dy >= CLOSE_DISTANCE || vy > CLOSE_SPEED;

type SheetMotion = {
  visible: boolean;
  /** How far the sheet slides until it is off screen, in points. */
  distance: number;
  onClose: () => void;
  canDrag?: () => boolean;
};

export function useSheetMotion(owner: SheetMotion) {
  const { visible } = owner;
  const reducedMotion = useReducedMotion();
  const newest = useRef(owner);
  useLayoutEffect(() => {
    newest.current = owner;
  });

  const [motion] = useState(() => {
    const fade = new Animated.Value(0);
    const rise = new Animated.Value(0);
    const drag = new Animated.Value(0);

    const springBack = () =>
      Animated.spring(drag, { toValue: 0, speed: 24, bounciness: 0, useNativeDriver }).start();

    function runOut() {
      const { distance } = newest.current;
      keyboard.dismiss();
      Animated.timing(drag, { toValue: distance, duration: RUN_OUT_MS, useNativeDriver }).start(
        ({ finished }) => {
          if (!finished) return;
          newest.current.onClose();
          setTimeout(() => newest.current.visible && springBack(), HIDE_MS);
        },
      );
    }

    const responder = PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) =>
        dy > CLAIM_DISTANCE && dy > Math.abs(dx) && newest.current.canDrag?.() !== false,
      onPanResponderGrant: () => drag.stopAnimation(),
      onPanResponderMove: (_, { dy }) => drag.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_, gesture) => (dragCloses(gesture) ? runOut() : springBack()),
      onPanResponderTerminate: springBack,
      onPanResponderTerminationRequest: () => true,
    });

    const way = rise.interpolate({ inputRange: [0, 1], outputRange: [RISE, 0] });
    return { fade, rise, drag, offset: Animated.add(way, drag), dragHandlers: responder.panHandlers };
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
