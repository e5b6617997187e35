import { useCallback, useMemo, useState } from 'react';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';
import { allPicked, useMultiSelect } from '@/ui/selection/useMultiSelect';
import type { RowCheckbox } from './ThreadRow';
import { isPickable } from './threadRowFacts';

export function useThreadSelection(threads: readonly ThreadItem[]) {
  const { selecting, picked, start, exit, toggle, pickAll } = useMultiSelect();
  /** Where the row that began the selection is in the list, in points. The list scrolls there. */
  const [firstPickTop, setFirstPickTop] = useState(0);

  const pickable = useMemo(() => (selecting ? threads.filter(isPickable) : []), [selecting, threads]);
  const keys = pickable.map(threadKey);

  const stableActions = useMemo(
    () => ({
      toggle: (thread: ThreadItem) => toggle(threadKey(thread)),
      exit,
    }),
    [toggle, exit],
  );
  const checkboxOf = useCallback(
    (thread: ThreadItem): RowCheckbox | undefined => {
      if (!selecting) return undefined;
      if (!isPickable(thread)) return 'disabled';
      return picked.has(threadKey(thread)) ? 'checked' : 'unchecked';
    },
    [selecting, picked],
  );

  return {
    ...stableActions,
    start(thread: ThreadItem, rowHeight: number) {
      const key = threadKey(thread);
      setFirstPickTop(rowHeight * threads.findIndex((one) => threadKey(one) === key));
      start(key);
    },
    selecting,
    firstPickTop: selecting ? firstPickTop : null,
    picked: pickable.filter((thread) => picked.has(threadKey(thread))),
    allPicked: allPicked(keys, picked),
    canPickAll: keys.length > 0,
    pickAll: () => pickAll(keys),
    checkboxOf,
  };
}

export type ThreadSelection = ReturnType<typeof useThreadSelection>;
