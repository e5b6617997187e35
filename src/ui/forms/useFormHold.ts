import { useEffect, useId } from 'react';
import { holdUpdate } from '@/update/calm/holds';

/** What was written into a form exists nowhere else: until it is saved, no new version takes the page away. */
export function useFormHold(isBegun: boolean) {
  const key = `form:${useId()}`;
  useEffect(() => {
    holdUpdate(key, isBegun);
    return () => holdUpdate(key, false);
  }, [key, isBegun]);
}
