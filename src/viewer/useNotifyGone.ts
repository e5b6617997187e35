import { useEffect, useEffectEvent } from 'react';

/**
 * Lets the page remove its buttons when the server no longer has the file. `status` is the answer's HTTP status,
 * or 0 as long as the file may still exist.
 */
export function useNotifyGone(status: number, onGone?: (status: number) => void) {
  const notify = useEffectEvent(() => onGone?.(status));
  useEffect(() => {
    if (status) notify();
  }, [status]);
}
