import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { turnRootOf } from '@/conversations/transcript/rowRules';
import { splitSteeredReplies } from '@/conversations/transcript/steeredReplies';
import { memoize } from '@/lib/memoize';
import { memoizeRows, type RowChange, type Rows, withRowAt } from './rowChanges';

/** A message that only asked the assistant to go on says nothing. */
const isShown = (row: ChatRow) => !(row.role === 'user' && row.metadata?.continue_reply);

/** More text in a reply that nothing has entered changes one item. */
export function withMoreText(items: Rows, { before, after, rowsBefore, rows }: RowChange): Rows | null {
  const isPlain = (row: ChatRow) => row.role === 'assistant' && !row.steers?.length;
  if (!isPlain(before) || !isPlain(after) || before.id !== after.id) return null;
  if (items === rowsBefore) return rows;
  const place = items.lastIndexOf(before);
  return place < 0 ? null : withRowAt(items, place, after);
}

const itemsWhileLive = (liveId: string | null) =>
  memoizeRows((rows) => {
    const split = splitSteeredReplies(rows, { liveId });
    return split.every(isShown) ? split : split.filter(isShown);
  }, withMoreText);

const itemsOf = memoize((_: OpenChat) => ({ liveId: null as string | null, read: itemsWhileLive(null) }));

/** The rows as the list shows them: replies cut at the messages that entered them. */
export function displayItems(chat: OpenChat, rows: Rows): Rows {
  const liveId = chat.liveReply.get() ? chat.liveRowIdRef : null;
  const items = itemsOf(chat);
  if (items.liveId !== liveId) Object.assign(items, { liveId, read: itemsWhileLive(liveId) });
  return items.read(rows);
}

/** The list key of a row: a reply keeps it when its saved message takes the place of the live one. */
export function rowKey(row: ChatRow): string {
  const root = row.role === 'assistant' && !row.metadata?.sender ? turnRootOf(row) : null;
  return root && !row.segmentOf && !row.metadata?.notice ? `reply to ${root}` : row.id;
}
