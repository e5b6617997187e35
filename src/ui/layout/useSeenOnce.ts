import { type RefObject, useEffect, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';

const MEASURE_INTERVAL_MS = 700;

/** True once the view has been on screen: lists mount rows long before they are visible. */
export function useSeenOnce(view: RefObject<View | null>): boolean {
  const screen = useWindowDimensions();
  const [seen, setSeen] = useState(false);
  useEffect(() => {
    if (seen) return;
    const measure = () =>
      view.current?.measureInWindow((x, y, width, height) => {
        const isInside = x < screen.width && x + width > 0 && y < screen.height && y + height > 0;
        if (isInside && width > 0) setSeen(true);
      });
    const timer = setInterval(measure, MEASURE_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [view, screen.width, screen.height, seen]);
  return seen;
}
