import { useEffect, useEffectEvent, useRef } from 'react';
import { joinWindows } from '../storage/openWindows';
import type { ChangedItems } from './storedByPages';

/** The same page may be open elsewhere, in this window or others: each tells the others what it stores. */
export function useSamePages(name: string, hear: (changed: unknown) => void) {
  const tell = useRef<(changed: ChangedItems) => void>(null);
  const hearNow = useEffectEvent(hear);
  useEffect(() => {
    const stay = new AbortController();
    tell.current = joinWindows(`pages.${name}`, (changed) => hearNow(changed), stay.signal);
    return () => {
      tell.current = null;
      stay.abort();
    };
  }, [name]);
  return tell;
}
