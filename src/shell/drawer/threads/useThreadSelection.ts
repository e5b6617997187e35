import { useMemo } from 'react';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';
import { allPicked, useMultiSelect } from '@/ui/selection/useMultiSelect';
import type { RowPick } from './ThreadRow';
import { isPickable } from './threadRowFacts';

/** Multi-select of the drawer. A picked thread that has left the list meanwhile no longer counts. */
export function useThreadSelection(threads: readonly ThreadItem[]) {
  const { selecting, picked, start, exit, toggle, pickAll } = useMultiSelect();

  const pickable = useMemo(() => (selecting ? threads.filter(isPickable) : []), [selecting, threads]);
  const keys = useMemo(() => pickable.map(threadKey), [pickable]);
  const pickedThreads = useMemo(
    () => pickable.filter((thread) => picked.has(threadKey(thread))),
    [pickable, picked],
  );

  return useMemo(
    () => ({
      selecting,
      picked: pickedThreads,
      allPicked: allPicked(keys, picked),
      canPickAll: keys.length > 0,
      start: (thread: ThreadItem) => start(threadKey(thread)),
      exit,
      toggle: (thread: ThreadItem) => toggle(threadKey(thread)),
      pickAll: () => pickAll(keys),
      pickOf(thread: ThreadItem): RowPick | undefined {
        if (!selecting) return undefined;
        if (!isPickable(thread)) return 'never';
        return picked.has(threadKey(thread)) ? 'picked' : 'free';
      },
    }),
    [selecting, pickedThreads, keys, picked, start, exit, toggle, pickAll],
  );
}

export type ThreadSelection = ReturnType<typeof useThreadSelection>;
