import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, PanResponder, type PanResponderGestureState } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';

const SLIDE_IN_MS = 280;
const SLIDE_OUT_MS = 220;
/** If the parent hasn't hidden the page this long after a closing swipe, the page slides back. */
const HIDE_MS = 100;

// In points; speed in points per millisecond.
const EDGE_WIDTH = 28;
const START_DISTANCE = 10;
/** Share of the page's width. */
const CLOSE_SHARE = 0.33;
const CLOSE_SPEED = 0.5;

type Swipe = Pick<PanResponderGestureState, 'moveX' | 'dx' | 'dy' | 'vx'>;

export const beginsPageSwipe = ({ moveX, dx, dy }: Swipe) =>
  moveX - dx <= EDGE_WIDTH && dx > START_DISTANCE && dx > 1.5 * Math.abs(dy);

export const closesPage = ({ dx, vx }: Swipe, width: number) => dx > width * CLOSE_SHARE || vx > CLOSE_SPEED;

type PageSlide = { visible: boolean; width: number; canSwipe?: boolean; onClose: () => void };

/** Slides a page in from the right. It stays mounted until it has slid out; a swipe from the left edge closes it. */
export function usePageSlide(page: PageSlide) {
  const { visible } = page;
  const reducedMotion = useReducedMotion();
  const [isMounted, setMounted] = useState(visible);
  if (visible && !isMounted) setMounted(true);

  const latest = useRef(page);
  useLayoutEffect(() => {
    latest.current = page;
  });

  const [{ offset, swipeHandlers }] = useState(() => {
    const position = new Animated.Value(page.width);
    const springBack = () => {
      if (latest.current.visible)
        Animated.spring(position, { toValue: 0, bounciness: 0, useNativeDriver }).start();
    };
    const responder = PanResponder.create({
      onMoveShouldSetPanResponder: (_, swipe) =>
        latest.current.visible && latest.current.canSwipe !== false && beginsPageSwipe(swipe),
      onPanResponderGrant: () => position.stopAnimation(),
      onPanResponderMove: (_, { dx }) => {
        if (latest.current.visible) position.setValue(Math.max(0, dx));
      },
      onPanResponderRelease: (_, swipe) => {
        if (latest.current.visible && closesPage(swipe, latest.current.width)) {
          latest.current.onClose();
          setTimeout(springBack, HIDE_MS);
        } else springBack();
      },
      onPanResponderTerminate: springBack,
    });
    return { offset: position, swipeHandlers: responder.panHandlers };
  });

  useEffect(() => {
    const { width } = latest.current;
    if (visible) {
      offset.setValue(width);
      Animated.timing(offset, {
        toValue: 0,
        duration: reducedMotion ? 0 : SLIDE_IN_MS,
        easing: Easing.out(Easing.cubic),
        useNativeDriver,
      }).start();
      return;
    }
    const duration = reducedMotion ? 0 : SLIDE_OUT_MS;
    Animated.timing(offset, {
      toValue: width,
      duration,
      easing: Easing.in(Easing.cubic),
      useNativeDriver,
    }).start();
    // A timer, because an animation that never reports its end would leave the modal above the screen.
    const unmountTimer = setTimeout(() => setMounted(false), duration);
    return () => clearTimeout(unmountTimer);
  }, [visible, reducedMotion, offset]);

  return { isMounted, offset, swipeHandlers };
}
