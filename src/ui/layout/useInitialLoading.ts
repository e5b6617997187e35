import { useEffect, useState } from 'react';

const LONGEST_MS = 1500;

/**
 * True during the first loading, for at most `LONGEST_MS`. Meanwhile, hide content that the data would push
 * down.
 */
export function useInitialLoading(isReading: boolean): boolean {
  const [isOver, setOver] = useState(!isReading);
  useEffect(() => {
    const timer = setTimeout(() => setOver(true), isReading ? LONGEST_MS : 0);
    return () => clearTimeout(timer);
  }, [isReading]);
  return isReading && !isOver;
}
