/*
 * Draws the scrim and the panel in browsers. Both hand their element to `followDrawer`, with a
 * function that turns the drawer's position into CSS, so the position is no React state here. Side
 * swipes on the panel are reported to `drawerState`.
 */
import { useEffect, useLayoutEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { followDrawer } from '@/navigation/drawer/drawerPort.web';
import {
  beginDrawerDrag,
  cancelDrawerDrag,
  dragDrawer,
  endDrawerDrag,
} from '@/navigation/drawer/drawerState';
import { followSideSwipes } from '@/platform/screen/browserSwipes';
import type { MovingPanelProps } from './MovingPanel';
import { PUSH } from './pushLimits';

/** Fades in as the panel comes. */
export function Scrim(view: ViewProps) {
  const own = useRef<View>(null);
  // A layout effect runs before the browser paints, so following begins before the scrim is first
  // seen.
  useLayoutEffect(() => {
    if (own.current instanceof HTMLElement) return followDrawer(own.current, (opacity) => ({ opacity }));
  }, []);
  return <View ref={own} {...view} />;
}

// The browser would scroll or select instead.
const PUSHED: object = { touchAction: 'none', userSelect: 'none' };

/** Slides in from the left, and can be pushed back. */
export function MovingPanel({ ref, width, held, style, ...view }: MovingPanelProps) {
  useLayoutEffect(() => {
    if (!(ref.current instanceof HTMLElement)) return;
    // With a width of 300, position 0 gives -300px, 0.5 gives -150px and 1 gives 0px. The function
    // keeps the width it was made with, so a new width needs a new one.
    return followDrawer(ref.current, (position) => ({
      transform: `translateX(${(position - 1) * width}px)`,
    }));
  }, [ref, width]);
  useEffect(() => {
    // While `held` is true, no swipes are followed.
    if (held || !(ref.current instanceof HTMLElement)) return;
    return followSideSwipes(ref.current, {
      limitsOf: () => PUSH,
      onStart: beginDrawerDrag,
      onMove: dragDrawer,
      onEnd: endDrawerDrag,
      onCancel: cancelDrawerDrag,
    });
  }, [ref, held]);
  return <View ref={ref} style={[style, PUSHED, { width }]} {...view} />;
}
