import { createContext, type RefObject, use, useEffect, useReducer, useState } from 'react';
import { UNREAD_MS } from '@/lib/pressTimes';

/** What a modal has come up with by itself; null in one that somebody has opened. */
export const UnaskedContext = createContext<string | null>(null);

/** Nobody can have read yet what has come up: its buttons hear nothing, and look so. */
export const UnreadContext = createContext(false);

/** Begins with a field: at once where somebody asked for it, else once the heading could be read. */
export function useFieldFocus(field: RefObject<{ focus(): void } | null>) {
  const unasked = use(UnaskedContext);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), unasked === null ? 0 : UNREAD_MS);
    return () => clearTimeout(timer);
  }, [field, unasked]);
}

/**
 * Whether nobody can have read yet what came up. Whoever taps on and on, as in a game, begins to read when the finger
 * rests: `noteTap` is told of each tap until then.
 */
export function useUnread(visible: boolean, unasked: string | null) {
  const [read, setRead] = useState<string | null>(null);
  const [taps, noteTap] = useReducer((count: number) => count + 1, 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each tap begins the wait anew.
  useEffect(() => {
    if (!visible || unasked === null) return;
    const timer = setTimeout(() => setRead(unasked), UNREAD_MS);
    return () => {
      clearTimeout(timer);
      setRead(null);
    };
  }, [visible, unasked, taps]);
  return { isUnread: visible && unasked !== null && read !== unasked, noteTap };
}
