import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/state/rowChanges';

type RowsSelector = (rows: Rows) => Rows;

/** Keeps one memoized selector for each open chat. Makes another when `replyId`, the running reply, changes. */
export function selectorPerChat(make: (chat: OpenChat, replyId: string | null) => RowsSelector) {
  const selectors = new WeakMap<OpenChat, { replyId: string | null; select: RowsSelector }>();
  return (chat: OpenChat, replyId: string | null): RowsSelector => {
    const current = selectors.get(chat);
    if (current?.replyId === replyId) return current.select;
    const select = make(chat, replyId);
    selectors.set(chat, { replyId, select });
    return select;
  };
}
