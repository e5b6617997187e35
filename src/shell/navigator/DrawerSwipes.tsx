import { useMemo } from 'react';
import { useWindowDimensions, View, type ViewProps } from 'react-native';
import { Gesture, GestureDetector, type PanGesture, PointerType } from 'react-native-gesture-handler';
import { cancelAnimation, makeMutable } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { widthOfDrawer } from '@/navigation/drawer/drawerMotion';
import { drawerProgress } from '@/navigation/drawer/drawerProgress';
import { beginDrawerDrag, cancelDrawerDrag, endDrawerDrag } from '@/navigation/drawer/drawerState';
import { drawerSwipeHeldAt } from '@/ui/controls/heldTouch';

// In points: a swipe to the right opens the drawer after `minRight`, unless the finger first moves further
// than `maxLeft` or `maxVertical` in other directions.
/** A short swipe from the left edge opens the drawer. */
const EDGE_WIDTH = 28;
const EDGE_SWIPE = { minRight: 6, maxLeft: 6, maxVertical: 10 };
/** Swipes that begin elsewhere on the page must be longer. */
const PAGE_SWIPE = { minRight: 14, maxLeft: 10, maxVertical: 14 };

/** A mouse drag selects text, so it never moves the drawer. */
const MOUSE = PointerType.MOUSE;

const touchedAt = makeMutable({ x: 0, y: 0 });
const progressAtStart = makeMutable(0);

/**
 * The drawer follows the finger on the UI thread, because the JavaScript thread is busy rendering the
 * drawer's list.
 */
const moveDrawer = (pan: PanGesture, width: number) =>
  pan
    .onStart(() => {
      'worklet';
      cancelAnimation(drawerProgress);
      progressAtStart.value = drawerProgress.value;
      scheduleOnRN(beginDrawerDrag, progressAtStart.value);
    })
    .onUpdate(({ translationX }) => {
      'worklet';
      drawerProgress.value = Math.min(1, Math.max(0, progressAtStart.value + translationX / width));
    })
    .onEnd(({ translationX, velocityX }, finished) => {
      'worklet';
      if (finished) scheduleOnRN(endDrawerDrag, translationX, velocityX);
      else scheduleOnRN(cancelDrawerDrag);
    });

function useDrawerGestures(isEnabled: boolean) {
  const width = widthOfDrawer(useWindowDimensions().width);
  return useMemo(() => {
    const edge = moveDrawer(
      Gesture.Pan()
        .enabled(isEnabled)
        .hitSlop({ left: 0, width: EDGE_WIDTH })
        .activeOffsetX(EDGE_SWIPE.minRight)
        .failOffsetX(-EDGE_SWIPE.maxLeft)
        .failOffsetY([-EDGE_SWIPE.maxVertical, EDGE_SWIPE.maxVertical])
        .onTouchesDown(({ pointerType }, manager) => {
          'worklet';
          if (pointerType === MOUSE) manager.fail();
        }),
      width,
    );
    const page = moveDrawer(
      Gesture.Pan()
        .enabled(isEnabled)
        .activeOffsetX(PAGE_SWIPE.minRight)
        .failOffsetX(-PAGE_SWIPE.maxLeft)
        .failOffsetY([-PAGE_SWIPE.maxVertical, PAGE_SWIPE.maxVertical])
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
    return Gesture.Race(edge, page);
  }, [isEnabled, width]);
}

export function DrawerSwipes({ on, ...view }: ViewProps & { on: boolean }) {
  return (
    <GestureDetector gesture={useDrawerGestures(on)}>
      <View collapsable={false} {...view} />
    </GestureDetector>
  );
}
