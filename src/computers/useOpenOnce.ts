import { useRef } from 'react';

const SAME_PRESS_MS = 1000;

/** Opening another screen takes a while: the presses of that time mean the same. */
export function useOpenOnce(): (open: () => void) => void {
  const openedAt = useRef(Number.NEGATIVE_INFINITY);
  return (open) => {
    const now = Date.now();
    if (now - openedAt.current < SAME_PRESS_MS) return;
    openedAt.current = now;
    open();
  };
}
