import { useMemo, useState } from 'react';
import { toggled } from '@/lib/changedCopies';
import { useBackCloses } from '@/platform/screen/layers';

type Selection = { selecting: boolean; picked: ReadonlySet<string> };

const NOT_SELECTING: Selection = { selecting: false, picked: new Set() };

export const allPicked = (keys: readonly string[], picked: ReadonlySet<string>) =>
  keys.length > 0 && keys.every((key) => picked.has(key));

/** Pages that may be covered by others pass `isInFront`: the back button then ends only a visible selection. */
export function useMultiSelect(isInFront = true) {
  const [selection, setSelection] = useState(NOT_SELECTING);

  const operations = useMemo(
    () => ({
      start(key?: string) {
        setSelection({ selecting: true, picked: new Set(key === undefined ? [] : [key]) });
      },
      exit() {
        setSelection(NOT_SELECTING);
      },
      toggle(key: string) {
        setSelection(({ selecting, picked }) => ({ selecting, picked: toggled(picked, key) }));
      },
      /** Selects all given rows, or none if all are already selected. */
      pickAll(keys: readonly string[]) {
        setSelection(({ selecting, picked }) => ({
          selecting,
          picked: new Set(allPicked(keys, picked) ? [] : keys),
        }));
      },
    }),
    [],
  );

  useBackCloses(selection.selecting && isInFront, operations.exit);

  return { ...selection, ...operations };
}

export type MultiSelect = ReturnType<typeof useMultiSelect>;
