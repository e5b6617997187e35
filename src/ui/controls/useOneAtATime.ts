import { useCallback, useRef, useState } from 'react';

/**
 * Does one thing at a time. What is asked for meanwhile, as by a second tap, is passed over and gives nothing. `running`
 * is what the work was begun for, where that was said.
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
