import { useMemo } from 'react';
import { useWindowDimensions, View, type ViewProps } from 'react-native';
import { Gesture, GestureDetector, type PanGesture, PointerType } from 'react-native-gesture-handler';
import { cancelAnimation, makeMutable } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { widthOfDrawer } from '@/navigation/drawer/drawerMotion';
import { drawerProgress } from '@/navigation/drawer/drawerProgress';
import { beginDrawerDrag, cancelDrawerDrag, endDrawerDrag } from '@/navigation/drawer/drawerState';
import { drawerSwipeHeldAt } from '@/navigation/drawer/heldTouch';

/** A short swipe from the left edge opens the drawer. */
const EDGE_WIDTH = 28;
const EDGE = { right: 6, notLeft: 6, upOrDown: 10 };
/** Swipes that begin elsewhere on the page must be longer. */
const BODY = { right: 14, notLeft: 10, upOrDown: 14 };

/** A mouse drag selects text, so it never moves the drawer. */
const MOUSE = PointerType.MOUSE;

const touchedAt = makeMutable({ x: 0, y: 0 });
const takenAt = makeMutable(0);

/**
 * The drawer follows the finger on the UI thread, because the JavaScript thread is busy rendering the
 * drawer's list.
 */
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

function useDrawerGestures(swipeOn: boolean) {
  const width = widthOfDrawer(useWindowDimensions().width);
  return useMemo(() => {
    const edge = movesDrawer(
      Gesture.Pan()
        .enabled(swipeOn)
        .hitSlop({ left: 0, width: EDGE_WIDTH })
        .activeOffsetX(EDGE.right)
        .failOffsetX(-EDGE.notLeft)
        .failOffsetY([-EDGE.upOrDown, EDGE.upOrDown])
        .onTouchesDown(({ pointerType }, manager) => {
          'worklet';
          if (pointerType === MOUSE) manager.fail();
        }),
      width,
    );
    const body = movesDrawer(
      Gesture.Pan()
        .enabled(swipeOn)
        .activeOffsetX(BODY.right)
        .failOffsetX(-BODY.notLeft)
        .failOffsetY([-BODY.upOrDown, BODY.upOrDown])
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
          // Checked again on each move: a `HoldDrawerSwipe` may have noted the touch after this gesture did.
          if (drawerSwipeHeldAt(touchedAt.value.x, touchedAt.value.y)) manager.fail();
        }),
      width,
    );
    return Gesture.Race(edge, body);
  }, [swipeOn, width]);
}

export function DrawerSwipes({ on, ...view }: ViewProps & { on: boolean }) {
  return (
    <GestureDetector gesture={useDrawerGestures(on)}>
      <View collapsable={false} {...view} />
    </GestureDetector>
  );
}
