import { useEffect } from 'react';
import { holdUpdate } from './holds';

/** No switch to a new version while something would be lost by it. */
export function useUpdateHold(key: string, on: boolean) {
  useEffect(() => {
    holdUpdate(key, on);
    return () => holdUpdate(key, false);
  }, [key, on]);
}
