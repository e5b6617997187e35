import type { OpenChat } from '@/chat/openChat';
import { replyAfter } from '@/conversations/reply/replyAfter';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { takeStreamedText } from './streamedText';

export type Rows = readonly ChatRow[];

export const rowById = (rows: Rows, id: string | null): ChatRow | undefined =>
  id === null ? undefined : rows.findLast((row) => row.id === id);

/** `rows` differs from `rowsBefore` in one row, which was `before` and is now `after`. */
export type RowChange = { before: ChatRow; after: ChatRow; rowsBefore: Rows; rows: Rows };

/** By the list that the change has made. */
const changes = new WeakMap<Rows, RowChange>();

export function withRowAt(rowsBefore: Rows, index: number, after: ChatRow): Rows {
  // slice() is about twenty times faster than spreading a long list.
  const rows = rowsBefore.slice();
  rows[index] = after;
  // Each list would otherwise keep all earlier ones in memory.
  changes.delete(rowsBefore);
  const before = rowsBefore[index];
  if (before) changes.set(rows, { before, after, rowsBefore, rows });
  return rows;
}

/** Whether the list has the same messages as the previous one, and only the content of one reply has changed. */
export function onlyReplyContentChanged(rows: Rows): boolean {
  const change = changes.get(rows);
  if (!change) return false;
  const { before, after } = change;
  return after.role === 'assistant' && before.id === after.id && before.steers === after.steers;
}

/**
 * Caches a value per list. When only one row has changed, `update` derives the new value from the old one, or
 * returns null if it has to be calculated again.
 */
export function memoizeRows<T>(
  calculate: (rows: Rows) => T,
  update: (value: T, change: RowChange) => T | null,
): (rows: Rows) => T {
  const cached = new WeakMap<Rows, { value: T }>();
  const updatedValue = (rows: Rows): T | null => {
    const change = changes.get(rows);
    const last = change && cached.get(change.rowsBefore);
    return last ? update(last.value, change) : null;
  };
  return (rows) => {
    const entry = cached.get(rows) ?? { value: updatedValue(rows) ?? calculate(rows) };
    cached.set(rows, entry);
    return entry.value;
  };
}

export function withRow(rows: Rows, id: string, change: (row: ChatRow) => ChatRow): Rows {
  const index = rows.findLastIndex((row) => row.id === id);
  const row = rows[index];
  const next = row && change(row);
  if (!next || next === row) return rows;
  return withRowAt(rows, index, next);
}

/** Adds the streamed text that isn't on screen yet to its row, and returns all rows. */
export function flushStreamedText(chat: OpenChat): Rows {
  const { chatRows } = chat;
  const streamed = takeStreamedText(chat);
  if (streamed) {
    const { rowId, text, thinking } = streamed;
    const thinkingEvent = { type: 'thinking', summary: true, content: thinking } as const;
    const textEvent = { type: 'message', content: text } as const;
    const withBoth = (row: ChatRow) => replyAfter(replyAfter(row, thinkingEvent), textEvent);
    chatRows.set(withRow(chatRows.get(), rowId, withBoth));
  }
  return chatRows.get();
}

/** All changes of the transcript go through here, so that no streamed text is lost. */
export const changeRows = (chat: OpenChat, change: (rows: Rows) => Rows) =>
  chat.chatRows.set(change(flushStreamedText(chat)));

export const changeRow = (chat: OpenChat, id: string, change: (row: ChatRow) => ChatRow) =>
  changeRows(chat, (rows) => withRow(rows, id, change));
