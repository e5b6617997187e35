import type { OpenChat } from '@/chat/openChat';
import { memoizeRows, type RowChange, type Rows, withRowAt } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { turnRootOf } from '@/conversations/transcript/rowRules';
import { partWithNewText, splitSteeredReplies } from '@/conversations/transcript/steeredReplies';
import { selectorPerChat } from './selectorPerChat';

/** Returns false for a message that only makes a reply continue. */
export const isShownRow = ({ role, metadata }: ChatRow): boolean =>
  role !== 'user' || !metadata?.continue_reply;

/** Replaces the changed reply in a list made from `rows`. Returns null if the list has to be made again. */
export function withChangedReply(items: Rows, { before, after, rowsBefore, rows }: RowChange): Rows | null {
  if (before.role !== 'assistant' || before.id !== after.id) return null;
  if (items === rowsBefore) return rows;
  const index = items.lastIndexOf(before);
  return index < 0 ? null : withRowAt(items, index, after);
}

/** For a reply that is split by messages: streamed text changes only its last part. */
function withChangedLastPart(items: Rows, { before, after }: RowChange): Rows | null {
  const index = items.findLastIndex(({ id }) => id === after.id);
  const part = items[index];
  const longerPart = part && partWithNewText(part, before, after);
  return longerPart ? withRowAt(items, index, longerPart) : null;
}

const isSplit = ({ steers }: ChatRow) => Boolean(steers?.length);

const displayItemsSelector = selectorPerChat((_, liveId: string | null) =>
  memoizeRows(
    (rows) => {
      const split = splitSteeredReplies(rows, { liveId });
      return split.every(isShownRow) ? split : split.filter(isShownRow);
    },
    (items, change) =>
      isSplit(change.before) || isSplit(change.after)
        ? withChangedLastPart(items, change)
        : withChangedReply(items, change),
  ),
);

/** Returns the rows as listed: a reply is split where messages were added to it. */
export function displayItems(chat: OpenChat, rows: Rows): Rows {
  const { isLive, rowId } = chat.run.get();
  return displayItemsSelector(chat, isLive ? rowId : null)(rows);
}

/** The first id of a bot's row, by the row's current id. */
const firstIds = new Map<string, string>();

/** Keeps the list key when the server gives a row its final id, so that expanded steps stay open. */
export const keepRowKey = (from: string, to: string) => firstIds.set(to, firstIds.get(from) ?? from);

/** A reply keeps its list key when the saved message replaces the live one. */
export function rowKey(row: ChatRow): string {
  const root = row.role === 'assistant' && !row.metadata?.sender ? turnRootOf(row) : null;
  return root && !row.segmentOf && !row.metadata?.notice
    ? `reply to ${root}`
    : (firstIds.get(row.id) ?? row.id);
}
