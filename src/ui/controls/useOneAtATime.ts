import { useCallback, useRef, useState } from 'react';

/**
 * Runs one task at a time. Calls during a task, for example by a second tap, are ignored and resolve to
 * undefined. `running` is the `what` that the current task was started with.
 */
export function useOneAtATime<What>() {
  const isBusy = useRef(false);
  const [now, setNow] = useState<{ what?: What } | null>(null);
  const run = useCallback(async <T>(work: () => Promise<T>, what?: What): Promise<T | undefined> => {
    if (isBusy.current) return undefined;
    isBusy.current = true;
    setNow({ what });
    try {
      return await work();
    } finally {
      isBusy.current = false;
      setNow(null);
    }
  }, []);
  return { busy: now !== null, running: now?.what ?? null, run };
}
