import { useEffect, useEffectEvent } from 'react';

/** Lets the page remove its buttons when the server no longer has the file. */
export function useNotifyGone(status: number, onGone?: (status: number) => void) {
  const tell = useEffectEvent(() => onGone?.(status));
  useEffect(() => {
    if (status) tell();
  }, [status]);
}
