import { useEffect, useRef } from 'react';

/** A tap so soon after something came was meant for what stood there before. */
const UNSEEN_MS = 500;

/** Says whether a tap can be meant for what is shown. Null: nothing is. */
export function useSeen(shown: unknown): () => boolean {
  const shownAt = useRef(0);
  useEffect(() => {
    if (shown !== null) shownAt.current = Date.now();
  }, [shown]);
  return () => Date.now() - shownAt.current >= UNSEEN_MS;
}
