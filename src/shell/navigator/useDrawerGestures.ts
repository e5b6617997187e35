import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { makeMutable } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { beginDrawerDrag, cancelDrawerDrag, dragDrawer, endDrawerDrag } from '../drawer/drawerState';
import { drawerSwipeHeldAt } from '../drawer/HoldDrawerSwipe';

const EDGE_WIDTH = 28;

/** Where the finger of the body swipe went down. Lives on the UI thread. */
const touchedAt = makeMutable({ x: 0, y: 0 });

const movesDrawer = (pan: PanGesture) =>
  pan
    .onStart(() => {
      'worklet';
      scheduleOnRN(beginDrawerDrag);
    })
    .onUpdate(({ translationX }) => {
      'worklet';
      scheduleOnRN(dragDrawer, translationX);
    })
    .onEnd(({ translationX, velocityX }, finished) => {
      'worklet';
      if (finished) scheduleOnRN(endDrawerDrag, translationX, velocityX);
      else scheduleOnRN(cancelDrawerDrag);
    });

/** Swipes that pull the drawer in: at once from the left edge, more firmly from anywhere else. */
export function useDrawerGestures(swipeOn: boolean) {
  return useMemo(() => {
    const edge = movesDrawer(
      Gesture.Pan()
        .enabled(swipeOn)
        .hitSlop({ left: 0, width: EDGE_WIDTH })
        .activeOffsetX(6)
        .failOffsetX(-6)
        .failOffsetY([-10, 10]),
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
          if (drawerSwipeHeldAt(touchedAt.value.x, touchedAt.value.y)) manager.fail();
        })
        .onTouchesMove((_, manager) => {
          'worklet';
          // The view under the finger may have claimed it only after this gesture saw the touch.
          if (drawerSwipeHeldAt(touchedAt.value.x, touchedAt.value.y)) manager.fail();
        }),
    );
    return Gesture.Race(edge, body);
  }, [swipeOn]);
}
