import { useEffect, useRef } from 'react';
import { appState } from '@/platform/system/appState';

/** After a return to the app, Android may take this long to report what it has ended meanwhile. */
const REPORT_MS = 5000;

/**
 * Android ends all web pages when memory is short, mostly while the app is behind others. The returned function tells
 * whether this has just happened to a page, but only once for each absence: then something else is wrong.
 */
export function useEndedWhileAway(): () => boolean {
  const returnedAt = useRef(Number.NEGATIVE_INFINITY);
  const hasEnded = useRef(false);
  useEffect(
    () =>
      appState.subscribe((phase) => {
        if (phase === 'background') hasEnded.current = false;
        if (phase === 'active') returnedAt.current = Date.now();
      }),
    [],
  );
  return () => {
    const isAway = appState.current() !== 'active' || Date.now() - returnedAt.current < REPORT_MS;
    const isFirst = !hasEnded.current;
    hasEnded.current = true;
    return isAway && isFirst;
  };
}
