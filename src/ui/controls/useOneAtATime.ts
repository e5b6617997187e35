import { useCallback, useRef, useState } from 'react';

/**
 * Ignores calls while a task runs, for example by a second tap; ignored calls resolve to undefined. `running`
 * is the label of the current task, to show which button is busy.
 */
export function useOneAtATime<Label>() {
  const isBusy = useRef(false);
  const [current, setCurrent] = useState<{ label?: Label } | null>(null);
  const run = useCallback(async <T>(work: () => Promise<T>, label?: Label): Promise<T | undefined> => {
    if (isBusy.current) return undefined;
    isBusy.current = true;
    setCurrent({ label });
    try {
      return await work();
    } finally {
      isBusy.current = false;
      setCurrent(null);
    }
  }, []);
  return { busy: current !== null, running: current?.label ?? null, run };
}
