import { type RefObject, useEffect, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';

const LOOK_MS = 700;

/** True once the view has been on screen: lists mount rows long before they are visible. */
export function useSeenOnce(view: RefObject<View | null>): boolean {
  const screen = useWindowDimensions();
  const [seen, setSeen] = useState(false);
  useEffect(() => {
    if (seen) return;
    const look = () =>
      view.current?.measureInWindow((x, y, width, height) => {
        const isInside = x < screen.width && x + width > 0 && y < screen.height && y + height > 0;
        if (isInside && width > 0) setSeen(true);
      });
    const timer = setInterval(look, LOOK_MS);
    return () => clearInterval(timer);
  }, [view, screen.width, screen.height, seen]);
  return seen;
}
