import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/state/rowChanges';

type RowsSelector = (rows: Rows) => Rows;

/** Keeps one memoized selector for each open chat. Makes another when one of the ids changes. */
export function selectorPerChat<RowIds extends (string | null)[]>(
  make: (chat: OpenChat, ...rowIds: RowIds) => RowsSelector,
) {
  const selectors = new WeakMap<OpenChat, { rowIds: RowIds; select: RowsSelector }>();
  return (chat: OpenChat, ...rowIds: RowIds): RowsSelector => {
    const current = selectors.get(chat);
    if (current?.rowIds.every((id, index) => id === rowIds[index])) return current.select;
    const select = make(chat, ...rowIds);
    selectors.set(chat, { rowIds, select });
    return select;
  };
}
