import { useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';
import type { ComputerEntry } from '@/api/endpoints/devices/computers';
import { nextFrame } from '@/lib/nextFrame';

/** In larger folders, loading all entries up to the highlighted one would take too long. */
const MOST_READ = 1000;

export function useScrollToMarked(
  list: readonly ComputerEntry[],
  marked: string | undefined,
  readMore: () => void,
) {
  const view = useRef<FlatList<ComputerEntry>>(null);
  const isDone = useRef(!marked);
  const index = list.findIndex(({ path }) => path === marked);
  const isFound = index >= 0;
  useEffect(() => {
    if (!isDone.current && !isFound && list.length < MOST_READ) readMore();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls only once, as the user may scroll elsewhere afterwards
  useEffect(() => {
    if (isDone.current || !isFound) return;
    isDone.current = true;
    return nextFrame(() => view.current?.scrollToIndex({ index, viewPosition: 0.5, animated: false }));
  }, [isFound]);
  return view;
}
