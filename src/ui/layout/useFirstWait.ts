import { useEffect, useState } from 'react';

/** What takes its time holds up all else no longer than this. */
const LONGEST_MS = 1500;

/** True while something is read for the first time, and what it may push away had better wait. */
export function useFirstWait(isReading: boolean): boolean {
  const [isOver, setOver] = useState(!isReading);
  useEffect(() => {
    const timer = setTimeout(() => setOver(true), isReading ? LONGEST_MS : 0);
    return () => clearTimeout(timer);
  }, [isReading]);
  return isReading && !isOver;
}
