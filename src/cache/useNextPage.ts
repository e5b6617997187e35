import { useEffect, useRef } from 'react';

/** How often a page is tried before the user has to scroll again. */
const MAX_TRIES = 3;

type Pages = {
  /** How many items are loaded. */
  readonly count: number;
  /** False if there is no further page, or while one is being loaded. */
  readonly mayRead: boolean;
  readonly read: () => unknown;
};

/**
 * Returns a function for `onEndReached` that loads the next page. Lists call it only once per end: if nothing
 * can be loaded at that moment, the page is loaded as soon as possible.
 */
export function useNextPage({ count, mayRead, read }: Pages): () => void {
  /** The end of the list that the user has reached, and how often its next page may still be tried. */
  const pending = useRef({ count: 0, tries: 0 });
  const readIfPossible = () => {
    if (!mayRead || pending.current.count !== count || !pending.current.tries) return;
    pending.current.tries -= 1;
    read();
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change of mayRead lets a waiting page load
  useEffect(readIfPossible, [mayRead]);
  return () => {
    pending.current = { count, tries: MAX_TRIES };
    readIfPossible();
  };
}
