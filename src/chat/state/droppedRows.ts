import type { OpenChat } from '@/chat/openChat';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { createEvent } from '@/lib/event';
import { changeRows, type Rows } from './rowChanges';

const rowsDropped = createEvent<[conversationId: string, ids: readonly string[]]>();

const without = (rows: Rows, ids: readonly string[]): Rows =>
  rows.some(({ id }) => ids.includes(id)) ? rows.filter(({ id }) => !ids.includes(id)) : rows;

/** Removes rows on every screen that shows the conversation, and from the cache for the next visit. */
export function dropRows(conversationId: string, ids: readonly string[]) {
  const cachedRows = liveTranscript.get(conversationId);
  if (cachedRows) liveTranscript.set(conversationId, without(cachedRows, ids));
  rowsDropped.emit(conversationId, ids);
}

export const followDroppedRows = (chat: OpenChat): (() => void) =>
  rowsDropped.subscribe((conversationId, ids) => {
    if (conversationId === chat.conversationId.get()) changeRows(chat, (rows) => without(rows, ids));
  });
