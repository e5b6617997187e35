import { useEffect, useEffectEvent } from 'react';

/** Tells the page that the server has a file no more: its buttons have nothing left to work on. */
export function useGone(status: number, onGone?: (status: number) => void) {
  const tell = useEffectEvent(() => onGone?.(status));
  useEffect(() => {
    if (status) tell();
  }, [status]);
}
