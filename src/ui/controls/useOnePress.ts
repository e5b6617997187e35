import { useLayoutEffect, useRef } from 'react';
import { DOUBLE_TAP_MS } from '@/lib/pressTimes';

/**
 * Lets one press act on what was drawn. When the app is busy, both taps of a double tap wait and arrive
 * before anything could be hidden or disabled.
 */
export function useOnePress(): (act: () => void) => void {
  const actedAt = useRef(0);
  useLayoutEffect(() => {
    actedAt.current = 0;
  });
  return (act) => {
    const now = Date.now();
    if (now - actedAt.current < DOUBLE_TAP_MS) return;
    actedAt.current = now;
    act();
  };
}
