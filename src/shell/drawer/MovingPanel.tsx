/*
 * Moves the drawer outside browsers. Both components read the shared `drawerProgress`, where 0 is
 * closed and 1 is open: the scrim takes its opacity from it, the panel its horizontal place. A
 * swipe doesn't move the panel here, but is reported to `drawerState` through the drag functions.
 */
import { type RefObject, useMemo } from 'react';
import type { View, ViewProps } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { drawerPort } from '@/navigation/drawer/drawerPort';
import { drawerProgress } from '@/navigation/drawer/drawerProgress';
import {
  beginDrawerDrag,
  cancelDrawerDrag,
  connectPanel,
  dragDrawer,
  endDrawerDrag,
} from '@/navigation/drawer/drawerState';

/** In points: a swipe to the left closes the drawer, unless the finger first moves up or down. */
const CLOSING_SWIPE = { minLeft: 12, maxVertical: 14 };

// Browsers load `drawerState` at the start, but the animated panel only after the first screen.
connectPanel(drawerPort);

export function Scrim({ style, ...view }: ViewProps) {
  const fade = useAnimatedStyle(() => ({ opacity: Math.min(1, Math.max(0, drawerProgress.value)) }));
  return <Animated.View style={[style, fade]} {...view} />;
}

type MovingPanelProps = ViewProps & {
  ref: RefObject<View | null>;
  width: number;
  menuOpen: boolean;
};

export function MovingPanel({ width, menuOpen, style, ...view }: MovingPanelProps) {
  // Built again only when `menuOpen` changes; an open menu turns the swipe off. `runOnJS` lets the
  // callbacks call ordinary functions, which a worklet on the UI thread could not.
  const closingSwipe = useMemo(
    () =>
      Gesture.Pan()
        .enabled(!menuOpen)
        .runOnJS(true)
        .activeOffsetX(-CLOSING_SWIPE.minLeft)
        .failOffsetY([-CLOSING_SWIPE.maxVertical, CLOSING_SWIPE.maxVertical])
        .onStart(() => beginDrawerDrag())
        .onUpdate(({ translationX }) => dragDrawer(translationX))
        .onEnd(({ translationX, velocityX }, finished) => {
          // `finished` is false if the gesture was interrupted: its distance and speed then don't
          // count.
          if (finished) endDrawerDrag(translationX, velocityX);
          else cancelDrawerDrag();
        }),
    [menuOpen],
  );
  // With a width of 300 and a progress of 0.25, the panel is at (0.25 - 1) * 300 = -225. Without
  // the limits, a progress above 1 would pull it away from the left edge.
  const slide = useAnimatedStyle(() => ({
    transform: [{ translateX: (Math.min(1, Math.max(0, drawerProgress.value)) - 1) * width }],
  }));
  return (
    <GestureDetector gesture={closingSwipe}>
      <Animated.View style={[style, { width }, slide]} {...view} />
    </GestureDetector>
  );
}
