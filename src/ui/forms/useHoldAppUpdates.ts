import { useEffect, useId } from 'react';
import { holdUpdate } from '@/update/calm/holds';

/** Postpones app updates while a form has unsaved text: an update reloads the app, and the text would be lost. */
export function useHoldAppUpdates(hasUnsavedText: boolean) {
  const key = `form:${useId()}`;
  useEffect(() => {
    holdUpdate(key, hasUnsavedText);
    return () => holdUpdate(key, false);
  }, [key, hasUnsavedText]);
}
