import { useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import { Gesture, type PanGesture, PointerType } from 'react-native-gesture-handler';
import { cancelAnimation, makeMutable } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { widthOfDrawer } from '@/navigation/drawer/drawerMotion';
import {
  beginDrawerDrag,
  cancelDrawerDrag,
  drawerProgress,
  endDrawerDrag,
} from '@/navigation/drawer/drawerState';
import { drawerSwipeHeldAt } from '@/navigation/drawer/HoldDrawerSwipe';

const EDGE_WIDTH = 28;
/** Dragged over a text, it selects words. */
const MOUSE = PointerType.MOUSE;

/** Where the finger of the body swipe went down. Lives on the UI thread. */
const touchedAt = makeMutable({ x: 0, y: 0 });
/** Where the drawer stood when the finger took hold of it. */
const takenAt = makeMutable(0);

/** The drawer follows the finger on the UI thread: the app's own is busy drawing the list when it appears. */
const movesDrawer = (pan: PanGesture, width: number) =>
  pan
    .onStart(() => {
      'worklet';
      cancelAnimation(drawerProgress);
      takenAt.value = drawerProgress.value;
      scheduleOnRN(beginDrawerDrag, takenAt.value);
    })
    .onUpdate(({ translationX }) => {
      'worklet';
      drawerProgress.value = Math.min(1, Math.max(0, takenAt.value + translationX / width));
    })
    .onEnd(({ translationX, velocityX }, finished) => {
      'worklet';
      if (finished) scheduleOnRN(endDrawerDrag, translationX, velocityX);
      else scheduleOnRN(cancelDrawerDrag);
    });

/** Swipes that pull the drawer in: at once from the left edge, more firmly from anywhere else. */
export function useDrawerGestures(swipeOn: boolean) {
  const width = widthOfDrawer(useWindowDimensions().width);
  return useMemo(() => {
    const edge = movesDrawer(
      Gesture.Pan()
        .enabled(swipeOn)
        .hitSlop({ left: 0, width: EDGE_WIDTH })
        .activeOffsetX(6)
        .failOffsetX(-6)
        .failOffsetY([-10, 10])
        .onTouchesDown(({ pointerType }, manager) => {
          'worklet';
          if (pointerType === MOUSE) manager.fail();
        }),
      width,
    );
    const body = movesDrawer(
      Gesture.Pan()
        .enabled(swipeOn)
        .activeOffsetX(14)
        .failOffsetX(-10)
        .failOffsetY([-14, 14])
        .onTouchesDown((event, manager) => {
          'worklet';
          const [touch] = event.allTouches;
          if (touch && event.numberOfTouches === 1)
            touchedAt.value = { x: touch.absoluteX, y: touch.absoluteY };
          if (event.pointerType === MOUSE || drawerSwipeHeldAt(touchedAt.value.x, touchedAt.value.y))
            manager.fail();
        })
        .onTouchesMove((_, manager) => {
          'worklet';
          // The view under the finger may have claimed it only after this gesture saw the touch.
          if (drawerSwipeHeldAt(touchedAt.value.x, touchedAt.value.y)) manager.fail();
        }),
      width,
    );
    return Gesture.Race(edge, body);
  }, [swipeOn, width]);
}
