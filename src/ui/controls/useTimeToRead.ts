import { useEffect, useRef } from 'react';
import { UNREAD_MS } from '@/lib/pressTimes';

/** Says whether a press can be meant for what has come up by itself. Null: nothing has. */
export function useTimeToRead(shown: unknown): () => boolean {
  const unreadAt = useRef(0);
  useEffect(() => {
    if (shown !== null) unreadAt.current = Date.now();
  }, [shown]);
  return () => {
    const now = Date.now();
    if (now - unreadAt.current >= UNREAD_MS) return true;
    // Whoever taps on and on, as in a game, begins to read when the finger rests.
    unreadAt.current = now;
    return false;
  };
}
