import { useEffect, useState } from 'react';

const MAX_LOADING_MS = 1500;

/**
 * True during the first loading, for at most `MAX_LOADING_MS`. Meanwhile, hide content that the data would
 * push down.
 */
export function useInitialLoading(isReading: boolean): boolean {
  const [isOver, setOver] = useState(!isReading);
  useEffect(() => {
    const timer = setTimeout(() => setOver(true), isReading ? MAX_LOADING_MS : 0);
    return () => clearTimeout(timer);
  }, [isReading]);
  return isReading && !isOver;
}
