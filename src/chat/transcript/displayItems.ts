import type { OpenChat } from '@/chat/openChat';
import { memoizeRows, type RowChange, type Rows, withRowAt } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { turnRootOf } from '@/conversations/transcript/rowRules';
import { grownPiece, splitSteeredReplies } from '@/conversations/transcript/steeredReplies';
import { memoize } from '@/lib/memoize';

/** False for a message that only continues a reply. */
export const isShownRow = ({ role, metadata }: ChatRow): boolean =>
  role !== 'user' || !metadata?.continue_reply;

export function withChangedReply(items: Rows, { before, after, rowsBefore, rows }: RowChange): Rows | null {
  if (before.role !== 'assistant' || before.id !== after.id) return null;
  if (items === rowsBefore) return rows;
  const place = items.lastIndexOf(before);
  return place < 0 ? null : withRowAt(items, place, after);
}

/** Streamed text changes one item: the reply, or its last part if messages were added to it. */
function withMoreText(items: Rows, change: RowChange): Rows | null {
  const { before, after } = change;
  if (!before.steers?.length && !after.steers?.length) return withChangedReply(items, change);
  const place = items.findLastIndex(({ id }) => id === after.id);
  const piece = items[place];
  const grown = piece && grownPiece(piece, before, after);
  return grown ? withRowAt(items, place, grown) : null;
}

const itemsWhileLive = (liveId: string | null) =>
  memoizeRows((rows) => {
    const split = splitSteeredReplies(rows, { liveId });
    return split.every(isShownRow) ? split : split.filter(isShownRow);
  }, withMoreText);

const itemsOf = memoize((_: OpenChat) => ({ liveId: null as string | null, read: itemsWhileLive(null) }));

/** The rows as listed: a reply is split where messages were added to it. */
export function displayItems(chat: OpenChat, rows: Rows): Rows {
  const { isLive, rowId } = chat.run.get();
  const liveId = isLive ? rowId : null;
  const items = itemsOf(chat);
  if (items.liveId !== liveId) Object.assign(items, { liveId, read: itemsWhileLive(liveId) });
  return items.read(rows);
}

/** The first id of a bot's row, by its current one. */
const firstIds = new Map<string, string>();

/** Keeps the list key when the server gives a row its final id, so that its opened steps stay open. */
export const keepRowKey = (from: string, to: string) => firstIds.set(to, firstIds.get(from) ?? from);

/** The list key of a row. A reply keeps it when the saved message replaces the live one. */
export function rowKey(row: ChatRow): string {
  const root = row.role === 'assistant' && !row.metadata?.sender ? turnRootOf(row) : null;
  return root && !row.segmentOf && !row.metadata?.notice
    ? `reply to ${root}`
    : (firstIds.get(row.id) ?? row.id);
}
