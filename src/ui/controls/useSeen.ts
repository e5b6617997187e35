import { useEffect, useRef } from 'react';

/** A tap so soon after something came was meant for what stood there before. */
const UNSEEN_MS = 500;

/** Says whether a tap can be meant for what is shown. Null: nothing is. */
export function useSeen(shown: unknown): () => boolean {
  const unseenAt = useRef(0);
  useEffect(() => {
    if (shown !== null) unseenAt.current = Date.now();
  }, [shown]);
  return () => {
    const now = Date.now();
    if (now - unseenAt.current >= UNSEEN_MS) return true;
    // Whoever taps on and on, as in a game, begins to read when the finger rests.
    unseenAt.current = now;
    return false;
  };
}
