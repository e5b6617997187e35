import { useEffect, useReducer } from 'react';
import { appState } from '@/platform/system/appState';

/** Renders the component regularly while the app is in front, to keep texts such as "in 5 minutes" correct. */
export function useRedraw(everyMs: number) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const timer = setInterval(() => {
      if (appState.current() === 'active') redraw();
    }, everyMs);
    return () => clearInterval(timer);
  }, [everyMs]);
}
