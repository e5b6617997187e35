import { useEffect, useState } from 'react';

/** One list that takes its time holds up the others no longer than this. */
const LONGEST_MS = 1500;

/** True while lists that are read for the first time are on their way: rows that came one by one would push others down. */
export function useFirstWait(isReading: boolean): boolean {
  const [isOver, setOver] = useState(!isReading);
  useEffect(() => {
    const timer = setTimeout(() => setOver(true), isReading ? LONGEST_MS : 0);
    return () => clearTimeout(timer);
  }, [isReading]);
  return isReading && !isOver;
}
