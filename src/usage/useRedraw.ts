import { useEffect, useReducer } from 'react';
import { appState } from '@/platform/system/appState';

/** Draws a view anew from time to time while the app is in front: what it says of a time left stays true. */
export function useRedraw(everyMs: number) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const timer = setInterval(() => {
      if (appState.current() === 'active') redraw();
    }, everyMs);
    return () => clearInterval(timer);
  }, [everyMs]);
}
