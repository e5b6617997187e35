import { useEffect, useEffectEvent } from 'react';

/** Tells the page that the server no longer has the file, so that it can remove its buttons. */
export function useNotifyGone(status: number, onGone?: (status: number) => void) {
  const tell = useEffectEvent(() => onGone?.(status));
  useEffect(() => {
    if (status) tell();
  }, [status]);
}
