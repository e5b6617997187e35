import { type RefObject, use, useEffect } from 'react';
import { UNREAD_MS } from '@/lib/pressTimes';
import { UnaskedContext } from '@/ui/controls/unread';

/** Begins with a field: at once where somebody asked for it, else once the heading could be read. */
export function useFieldFocus(field: RefObject<{ focus(): void } | null>) {
  const unasked = use(UnaskedContext);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), unasked === null ? 0 : UNREAD_MS);
    return () => clearTimeout(timer);
  }, [field, unasked]);
}
