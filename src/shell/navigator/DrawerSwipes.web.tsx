import { useEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import {
  beginDrawerDrag,
  cancelDrawerDrag,
  dragDrawer,
  endDrawerDrag,
} from '@/navigation/drawer/drawerState';
import { isDrawerSwipeHeld } from '@/navigation/drawer/HoldDrawerSwipe.web';
import { followSideSwipes } from '@/platform/screen/browserSwipes';
import { BODY, EDGE, EDGE_WIDTH } from './swipeLimits';

// The browser would scroll or select instead.
const SWIPED: object = { touchAction: 'none', userSelect: 'none' };

const scrollsSideways = (part: EventTarget) =>
  part instanceof Element &&
  part.scrollWidth > part.clientWidth &&
  ['auto', 'scroll'].includes(getComputedStyle(part).overflowX);

function limitsOf(touch: PointerEvent) {
  // Dragged over a text, it selects words.
  if (touch.pointerType === 'mouse') return null;
  if (touch.clientX < EDGE_WIDTH) return EDGE;
  // The browser takes the swipe for what scrolls only after it would have begun here.
  return isDrawerSwipeHeld(touch) || touch.composedPath().some(scrollsSideways) ? null : BODY;
}

/** A view on which a swipe pulls the drawer in. */
export function DrawerSwipes({ on, style, ...view }: ViewProps & { on: boolean }) {
  const own = useRef<View>(null);
  useEffect(() => {
    if (!on || !(own.current instanceof HTMLElement)) return;
    return followSideSwipes(own.current, {
      limitsOf,
      onStart: beginDrawerDrag,
      onMove: dragDrawer,
      onEnd: endDrawerDrag,
      onCancel: cancelDrawerDrag,
    });
  }, [on]);
  return <View ref={own} style={[style, on && SWIPED]} {...view} />;
}
