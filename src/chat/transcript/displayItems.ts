import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { turnRootOf } from '@/conversations/transcript/rowRules';
import { splitSteeredReplies } from '@/conversations/transcript/steeredReplies';
import { memoize } from '@/lib/memoize';
import type { Rows } from './rowChanges';

/** A message that only asked the assistant to go on says nothing. */
const isShown = (row: ChatRow) => !(row.role === 'user' && row.metadata?.continue_reply);

const settledItems = memoize((rows: Rows): Rows => {
  const split = splitSteeredReplies(rows);
  return split.every(isShown) ? split : split.filter(isShown);
});

/** By the id of the live reply: every row on screen asks for them. */
const liveItems = memoize((_rows: Rows) => new Map<string, Rows>());

/** The rows as the list shows them: replies cut at the messages that entered them. */
export function displayItems(chat: OpenChat, rows: Rows): Rows {
  const liveId = chat.liveReply.get() ? chat.liveRowIdRef : null;
  if (!liveId) return settledItems(rows);
  const known = liveItems(rows).get(liveId);
  if (known) return known;
  const items = splitSteeredReplies(rows, { liveId }).filter(isShown);
  liveItems(rows).set(liveId, items);
  return items;
}

/** The list key of a row: a reply keeps it when its saved message takes the place of the live one. */
export function rowKey(row: ChatRow): string {
  const root = row.role === 'assistant' && !row.metadata?.sender ? turnRootOf(row) : null;
  return root && !row.segmentOf && !row.metadata?.notice ? `reply to ${root}` : row.id;
}
