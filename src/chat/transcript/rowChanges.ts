import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';

export type Rows = readonly ChatRow[];

/** The live reply is nearly always the last row. */
export const rowById = (rows: Rows, id: string | null): ChatRow | undefined =>
  id === null ? undefined : rows.findLast((row) => row.id === id);

/** The rows with one of them changed; the same list when nothing changed, or the row isn't there. */
export function withRow(rows: Rows, id: string, change: (row: ChatRow) => ChatRow): Rows {
  const place = rows.findLastIndex((row) => row.id === id);
  const row = rows[place];
  const next = row && change(row);
  if (!next || next === row) return rows;
  const copy = [...rows];
  copy[place] = next;
  return copy;
}

/** The one way in which the transcript changes: out of its newest list, whatever the caller saw before. */
export const changeRows = ({ chatRows }: OpenChat, change: (rows: Rows) => Rows) =>
  chatRows.set(change(chatRows.get()));

export const changeRow = (chat: OpenChat, id: string, change: (row: ChatRow) => ChatRow) =>
  changeRows(chat, (rows) => withRow(rows, id, change));
