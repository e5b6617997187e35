import type { OpenChat } from '@/chat/openChat';
import { replyAfter } from '@/conversations/reply/replyAfter';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { takeStreamedText } from './streamedText';

export type Rows = readonly ChatRow[];

/** The live reply is nearly always the last row. */
export const rowById = (rows: Rows, id: string | null): ChatRow | undefined =>
  id === null ? undefined : rows.findLast((row) => row.id === id);

/** By list: the one that it came from by a change of one row. Older ones are forgotten. */
const changes = new WeakMap<Rows, { before: Rows; place: number }>();

export function withRowAt(rows: Rows, place: number, next: ChatRow): Rows {
  // Copies a long list some twenty times faster than spreading it.
  const copy = rows.slice();
  copy[place] = next;
  changes.delete(rows);
  changes.set(copy, { before: rows, place });
  return copy;
}

/** A list in which only the text of one reply differs from the list before. */
export function isMoreText(rows: Rows): boolean {
  const change = changes.get(rows);
  const [before, after] = change ? [change.before[change.place], rows[change.place]] : [];
  return after?.role === 'assistant' && before?.id === after.id && before.steers === after.steers;
}

/** One row of a list that has taken the place of another. */
export type RowChange = { before: ChatRow; after: ChatRow; rowsBefore: Rows; rows: Rows };

/**
 * Works a value out once for each list. While a reply is written, one row after another takes the place of the last:
 * `carryOver` gives the new value out of the old one, or null when everything has to be looked at again.
 */
export function memoizeRows<T>(
  work: (rows: Rows) => T,
  carryOver: (value: T, change: RowChange) => T | null,
): (rows: Rows) => T {
  const known = new WeakMap<Rows, { value: T }>();
  const carried = (rows: Rows): T | null => {
    const change = changes.get(rows);
    const last = change && known.get(change.before);
    const [before, after] = change ? [change.before[change.place], rows[change.place]] : [];
    if (!last || !before || !after) return null;
    return carryOver(last.value, { before, after, rowsBefore: change.before, rows });
  };
  return (rows) => {
    const entry = known.get(rows) ?? { value: carried(rows) ?? work(rows) };
    known.set(rows, entry);
    return entry.value;
  };
}

/** The rows with one of them changed; the same list when nothing changed, or the row isn't there. */
export function withRow(rows: Rows, id: string, change: (row: ChatRow) => ChatRow): Rows {
  const place = rows.findLastIndex((row) => row.id === id);
  const row = rows[place];
  const next = row && change(row);
  if (!next || next === row) return rows;
  return withRowAt(rows, place, next);
}

/** The rows with all that was streamed: what waits to be drawn is in them by now. */
export function newestRows(chat: OpenChat): Rows {
  const { chatRows } = chat;
  const waiting = takeStreamedText(chat);
  if (waiting) {
    const { rowId, text, thinking } = waiting;
    const thought = { type: 'thinking', summary: true, content: thinking } as const;
    const said = { type: 'message', content: text } as const;
    chatRows.set(withRow(chatRows.get(), rowId, (row) => replyAfter(replyAfter(row, thought), said)));
  }
  return chatRows.get();
}

/** The one way in which the transcript changes: out of its newest list, whatever the caller saw before. */
export const changeRows = (chat: OpenChat, change: (rows: Rows) => Rows) =>
  chat.chatRows.set(change(newestRows(chat)));

export const changeRow = (chat: OpenChat, id: string, change: (row: ChatRow) => ChatRow) =>
  changeRows(chat, (rows) => withRow(rows, id, change));
