/*
 * Routes each stream event: flags and ids go to the chat, titles to the conversation, and the rest
 * to the row that followBotTurn names. Pieces of text and thought are queued for a later flush,
 * while other events flush that queue and change the row at once.
 */
import { applyChatTitle } from '@/chat/conversation/conversationContext';
import { setLive } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { changeRow } from '@/chat/transcript/rowChanges';
import { neverShorter, replyAfter } from '@/conversations/reply/replyAfter';
import { canApplyConversationTitle } from '@/conversations/threads/conversationTitles';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { eventText, type StreamEvent } from '@/conversations/turns/streamEvents';
import { followBotTurn } from './botTurns';
import { flushStreamChunks, queueStreamChunk } from './deltaBuffer';

/** A state, or a whole text, may lag behind what is shown; only the final text may be shorter. */
function rowAfter(row: ChatRow, event: StreamEvent): ChatRow {
  // An empty replacement is ignored even if it is marked final, so it can't wipe the reply.
  if (event.type === 'message_replace' && !event.content) return row;
  const isFinal = event.type === 'message_replace' && event.final;
  const next = replyAfter(row, event);
  return isFinal ? next : neverShorter(row, next);
}

/** Hands an event of the chat's own stream to the row of the reply, or to whom else it concerns. */
export function consumeEvent(chat: OpenChat, rowId: string, event: StreamEvent) {
  if (event.run_location === 'cloud') {
    chat.cloudFallback.set(true);
    chat.cloudBrowser.set(true);
  }
  if (event.type === 'browser_location') return chat.cloudBrowser.set(event.location === 'cloud');
  // Stored under the row of the chat's own reply, before followBotTurn may name another row.
  if (event.type === 'ai_message_id' && event.id) chat.savedMessageIds.set(rowId, event.id);
  const replyRowId = followBotTurn(chat, rowId, event);
  // With null there is no row to change, and the event ends here.
  if (replyRowId === null) return;
  switch (event.type) {
    case 'ai_message_id':
      return;
    case 'title':
      if (canApplyConversationTitle(chat.conversationId.get())) applyChatTitle(chat, event.content ?? '');
      return;
    case 'message': {
      const text = event.end ? '' : eventText(event);
      if (text) queueStreamChunk(chat, replyRowId, 'text', text);
      return;
    }
    case 'thinking':
      if (event.summary && event.content) queueStreamChunk(chat, replyRowId, 'think', event.content);
      return;
    // Has no return on purpose of the flow: a state also goes on to the flush and the row change
    // below.
    case 'state':
      if (!chat.stopped) setLive(chat, true);
  }
  // Queued pieces are older than this event. Left waiting, they would be added after a whole text
  // that may already contain them.
  flushStreamChunks(chat);
  changeRow(chat, replyRowId, (row) => rowAfter(row, event));
}
