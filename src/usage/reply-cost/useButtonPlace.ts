/*
 * Measures a button again on every frame while its card is open, and returns its latest place in
 * the window, or null.
 */
import { type RefObject, useEffect, useState } from 'react';
import type { View } from 'react-native';
import type { Box } from './cardPlacement';

/**
 * A null `one` fails at the first comparison, so the later ones can read it directly.
 */
const isSame = (one: Box | null, other: Box) =>
  one?.x === other.x && one.y === other.y && one.width === other.width && one.height === other.height;

/** Where the button stands while its card is open: what lies above it may fold or grow meanwhile. */
export function useButtonPlace(button: RefObject<View | null>, isOpen: boolean): Box | null {
  const [place, setPlace] = useState<Box | null>(null);
  useEffect(() => {
    if (!isOpen) return;
    let isCurrent = true;
    const look = () => {
      if (!isCurrent) return;
      button.current?.measureInWindow((x, y, width, height) => {
        const now = { x, y, width, height };
        // Checked again because the measurement may answer after closing. Returning the old object
        // for an unchanged place spares a render per frame.
        if (isCurrent) setPlace((before) => (isSame(before, now) ? before : now));
      });
      requestAnimationFrame(look);
    };
    look();
    return () => {
      isCurrent = false;
      // The next opening must not start from the old place.
      setPlace(null);
    };
  }, [button, isOpen]);
  return place;
}
