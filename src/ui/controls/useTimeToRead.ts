import { useEffect, useRef } from 'react';
import { UNREAD_MS } from '@/lib/pressTimes';

/**
 * Says whether a press can be meant for what has come up by itself. Null: nothing has. `shared`: by things that move each
 * other when they come.
 */
export function useTimeToRead(shown: unknown, shared?: { current: number }): () => boolean {
  const own = useRef(0);
  const unreadAt = shared ?? own;
  useEffect(() => {
    if (shown !== null) unreadAt.current = Date.now();
  }, [shown, unreadAt]);
  return () => {
    const now = Date.now();
    if (now - unreadAt.current >= UNREAD_MS) return true;
    // Whoever taps on and on, as in a game, begins to read when the finger rests.
    unreadAt.current = now;
    return false;
  };
}
