import type { ReactNode } from 'react';
import { SelectionBar } from './SelectionBar';
import { allPicked, type MultiSelect } from './useMultiSelect';

type SelectionHeaderProps = {
  selection: MultiSelect;
  /** Of the rows that show and can be picked. */
  keys: readonly string[];
  /** The page's own header. */
  children: ReactNode;
};

/** A page's header, and while rows are picked what tells of them. */
export function SelectionHeader({ selection, keys, children }: SelectionHeaderProps) {
  const { selecting, picked, pickAll, exit } = selection;
  if (!selecting) return children;
  return (
    <SelectionBar
      ofPage
      count={keys.filter((key) => picked.has(key)).length}
      allPicked={allPicked(keys, picked)}
      canPickAll={keys.length > 0}
      onPickAll={() => pickAll(keys)}
      onClose={exit}
    />
  );
}
