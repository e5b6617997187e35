import { useEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';

const holding = new WeakSet<EventTarget>();

export const isDrawerSwipeHeld = (touch: Event) => touch.composedPath().some((part) => holding.has(part));

/** A view on which a swipe doesn't move the drawer: it scrolls sideways itself. */
export function HoldDrawerSwipe({ active = true, ...view }: ViewProps & { active?: boolean }) {
  const own = useRef<View>(null);
  useEffect(() => {
    const element = own.current;
    if (!active || !(element instanceof HTMLElement)) return;
    holding.add(element);
    return () => {
      holding.delete(element);
    };
  }, [active]);
  return <View ref={own} {...view} />;
}
