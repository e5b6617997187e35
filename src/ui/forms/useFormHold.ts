import { useEffect, useId, useRef } from 'react';
import { holdUpdate } from '@/update/calm/holds';

/** What was written into a form exists nowhere else: meanwhile no new version takes the page away. */
export function useFormHold(value: string | undefined) {
  const key = `form:${useId()}`;
  const first = useRef(value).current;
  const isBegun = Boolean(value) && value !== first;
  useEffect(() => {
    holdUpdate(key, isBegun);
    return () => holdUpdate(key, false);
  }, [key, isBegun]);
}
