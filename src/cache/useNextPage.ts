import { useEffect, useRef } from 'react';

/** How often a page is tried before the user has to scroll again. */
const TRIES = 3;

type Pages = {
  readonly count: number;
  readonly mayRead: boolean;
  readonly read: () => unknown;
};

/**
 * Returns a function for `onEndReached` that loads the next page. Lists call it only once per end: if nothing
 * can be loaded at that moment, the page is loaded as soon as possible.
 */
export function useNextPage({ count, mayRead, read }: Pages): () => void {
  const wish = useRef({ count: 0, tries: 0 });
  const readOn = () => {
    if (!mayRead || wish.current.count !== count || !wish.current.tries) return;
    wish.current.tries -= 1;
    read();
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change of mayRead lets a waiting page load
  useEffect(readOn, [mayRead]);
  return () => {
    wish.current = { count, tries: TRIES };
    readOn();
  };
}
