/*
 * Replaces the page's header with a `SelectionBar` during selection. Only picked keys that are
 * also in `keys` count: with `a` and `gone` picked and `a`, `b` listed, the bar shows 1.
 */
import type { ReactNode } from 'react';
import { SelectionBar } from './SelectionBar';
import { allPicked, type MultiSelect } from './useMultiSelect';

type SelectionHeaderProps = {
  selection: MultiSelect;
  keys: readonly string[];
  /** Shown outside of selection mode. */
  children?: ReactNode;
};

export function SelectionHeader({ selection, keys, children }: SelectionHeaderProps) {
  const { selecting, picked, pickAll, exit } = selection;
  if (!selecting) return children;
  return (
    <SelectionBar
      isPageHeader
      count={keys.filter((key) => picked.has(key)).length}
      allPicked={allPicked(keys, picked)}
      canPickAll={keys.length > 0}
      onPickAll={() => pickAll(keys)}
      onClose={exit}
    />
  );
}
