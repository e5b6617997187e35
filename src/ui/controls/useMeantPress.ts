import { useEffect, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { isDoubleTap, isStrayTap, notePress } from './doubleTap';

export type PressMeaning = {
  /** What a press does, where that changes. */
  purpose?: string;
  /** A press takes away what it belongs to: the second tap of a double one would meet the button of the next. */
  goesWithRow?: boolean;
};

/** Lets a press act unless it is the second tap of a double one, and was meant for what was there before. */
export function useMeantPress({ purpose, goesWithRow = false }: PressMeaning = {}) {
  const shown = useRef({ purpose, at: Date.now() });
  if (shown.current.purpose !== purpose) shown.current = { purpose, at: Date.now() };
  // What was drawn ahead comes up later.
  useEffect(() => {
    shown.current.at = Date.now();
  }, []);
  return (event: GestureResponderEvent, act: () => void) => {
    notePress(event);
    if (!isStrayTap(shown.current.at) && !(goesWithRow && isDoubleTap())) act();
  };
}
