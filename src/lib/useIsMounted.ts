import { useCallback, useEffect, useRef } from 'react';

/** Returns a function that tells whether the view is still mounted. For results that arrive late. */
export function useIsMounted(): () => boolean {
  const isThere = useRef(true);
  useEffect(() => {
    isThere.current = true;
    return () => {
      isThere.current = false;
    };
  }, []);
  return useCallback(() => isThere.current, []);
}
