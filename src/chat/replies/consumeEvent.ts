import type { OpenChat } from '@/chat/openChat';
import { collectText } from '@/chat/state/collectText';
import { applyChatTitle } from '@/chat/state/conversationContext';
import { changeRow } from '@/chat/state/rowChanges';
import { joinRun, markAccepted, setUsesCloudFallback } from '@/chat/state/run';
import { replyAfter, withLongerText } from '@/conversations/reply/replyAfter';
import { eventText, type StreamEvent } from '@/conversations/reply/streamEvents';
import { canApplyConversationTitle } from '@/conversations/threads/conversationTitles';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { followBotTurn } from './botTurns';

/** A snapshot may be older than the text on screen: only the final text may be shorter. */
function rowAfter(row: ChatRow, event: StreamEvent): ChatRow {
  if (event.type === 'message_replace' && !event.content) return row;
  const isFinal = event.type === 'message_replace' && event.final;
  const next = replyAfter(row, event);
  return isFinal ? next : withLongerText(row, next);
}

/** Applies an event of the running reply to its row. */
export function consumeEvent(chat: OpenChat, event: StreamEvent) {
  const { rowId, isLive, stopped, reading } = chat.run.get();
  if (!rowId) return;
  markAccepted(chat, rowId);
  if (event.run_location === 'cloud') setUsesCloudFallback(chat, true);
  if (event.type === 'ai_message_id' && event.id) chat.savedMessageIds.set(rowId, event.id);
  const replyRowId = followBotTurn(chat, rowId, event);
  // The event only began or ended a bot's turn, or was a notice.
  if (replyRowId === null) return;
  // The reply counted as ended, but the event shows that it is still running.
  if (!isLive && reading && !stopped) joinRun(chat, replyRowId);
  switch (event.type) {
    case 'ai_message_id':
      return;
    case 'title':
      if (canApplyConversationTitle(chat.conversationId.get())) applyChatTitle(chat, event.content ?? '');
      return;
    case 'message': {
      const text = event.end ? '' : eventText(event);
      if (text) collectText(chat, replyRowId, 'text', text);
      return;
    }
    case 'thinking':
      if (event.summary && event.content) collectText(chat, replyRowId, 'thinking', event.content);
      return;
  }
  changeRow(chat, replyRowId, (row) => rowAfter(row, event));
}
