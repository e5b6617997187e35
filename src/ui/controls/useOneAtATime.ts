import { useCallback, useRef, useState } from 'react';

/**
 * Ignores calls while a task runs, for example by a second tap; ignored calls resolve to undefined. `running`
 * is the label of the current task, to show which button is busy.
 */
export function useOneAtATime<Label>() {
  const isBusy = useRef(false);
  const [current, setNow] = useState<{ what?: Label } | null>(null);
  const run = useCallback(async <T>(work: () => Promise<T>, label?: Label): Promise<T | undefined> => {
    if (isBusy.current) return undefined;
    isBusy.current = true;
    setNow({ what: label });
    try {
      return await work();
    } finally {
      isBusy.current = false;
      setNow(null);
    }
  }, []);
  return { busy: current !== null, running: current?.what ?? null, run };
}
