import { useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';
import type { ComputerEntry } from '@/api/endpoints/devices/computers';
import { nextFrame } from '@/lib/nextFrame';

/** In larger folders, loading all pages up to the highlighted file would take too long. */
const MAX_LOADED = 1000;

export function useScrollToHighlighted(
  list: readonly ComputerEntry[],
  highlightedPath: string | undefined,
  loadMore: () => void,
) {
  const listRef = useRef<FlatList<ComputerEntry>>(null);
  const isDone = useRef(!highlightedPath);
  const index = list.findIndex(({ path }) => path === highlightedPath);
  const isFound = index >= 0;
  // After every render: each loaded page is searched before the next one is loaded.
  useEffect(() => {
    if (!isDone.current && !isFound && list.length < MAX_LOADED) loadMore();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls only once, as the user may scroll elsewhere afterwards
  useEffect(() => {
    if (isDone.current || !isFound) return;
    isDone.current = true;
    return nextFrame(() => listRef.current?.scrollToIndex({ index, viewPosition: 0.5, animated: false }));
  }, [isFound]);
  return listRef;
}
