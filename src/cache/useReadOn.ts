import { useEffect, useRef } from 'react';

/** A page that can't be read is tried again, but not for as long as somebody looks at the end of the list. */
const TRIES = 3;

type Pages = {
  readonly count: number;
  /** There is another page, and nothing else is being read. */
  readonly mayRead: boolean;
  readonly read: () => unknown;
};

/**
 * Reads the next page of a list whose end has been reached. Lists say so once: what can't be read at that
 * moment is read as soon as it can.
 */
export function useReadOn({ count, mayRead, read }: Pages): () => void {
  const wish = useRef({ count: 0, tries: 0 });
  const readOn = () => {
    if (!mayRead || wish.current.count !== count || !wish.current.tries) return;
    wish.current.tries -= 1;
    read();
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: nothing else makes a refused wish possible
  useEffect(readOn, [mayRead]);
  return () => {
    wish.current = { count, tries: TRIES };
    readOn();
  };
}
