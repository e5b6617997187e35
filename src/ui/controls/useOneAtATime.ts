import { useCallback, useRef, useState } from 'react';

/**
 * Ignores calls while a task runs, for example by a second tap; ignored calls resolve to undefined. `running`
 * is the `what` of the current task.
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
