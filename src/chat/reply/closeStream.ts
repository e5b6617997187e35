/*
 * Settles a chat's live row when the reading of its reply ends. An end told by the stream itself
 * is final at once; otherwise the saved history, if there is one, decides whether the turn
 * arrived. Depending on that, the saved rows take over, the undelivered turn is removed, or the
 * row gets a connection error.
 */
import type { HistoryMessage } from '@/cache/messages/historyPages';
import { showSavedRows, toChatRows } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { changeRows, rowById } from '@/chat/transcript/rowChanges';
import { activityOf } from '@/conversations/activity/activityStore';
import { discardLocalUserMessage } from '@/conversations/activity/localSends';
import { settleConversationActivity } from '@/conversations/activity/replyEnds';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { locatePersistedLiveTurn } from '@/conversations/transcript/savedTurns';
import type { ReplyEnd } from '@/conversations/turns/readReply';
import { appendError, finalize } from './finalize';
import { connectionFailure, replyFailure } from './replyErrors';
import type { Turn } from './startStream';

/** The message never arrived: its rows go, and its text stays in the outbox. */
function dropUndeliveredTurn(chat: OpenChat, { clientMsgId, replyRowId }: Turn) {
  const conversationId = chat.conversationId.get();
  if (clientMsgId) discardLocalUserMessage(conversationId, clientMsgId);
  settleConversationActivity(conversationId);
  changeRows(chat, (rows) => rows.filter(({ id }) => id !== clientMsgId && id !== replyRowId));
  // Set after the rows were changed, or the live transcript would still hold the two that were
  // just removed.
  liveTranscript.set(conversationId, chat.chatRows.get());
}

/** What the saved messages hold of the turn. The longer copy of the reply stays on screen. */
function takeSavedTurn(chat: OpenChat, history: readonly HistoryMessage[], rowId: string, turn?: Turn) {
  const assistantId = activityOf(chat.conversationId.get())?.assistantMessageId;
  const { exactUser, assistantIndex } = locatePersistedLiveTurn(history, turn?.clientMsgId, assistantId);
  const reply = history[assistantIndex];
  // The saved question proves delivery, even if no reply to it was saved.
  if (exactUser) turn?.outbox?.accepted();
  const shown = rowById(chat.chatRows.get(), rowId)?.text?.trimEnd() ?? '';
  const saved = reply && rowById(toChatRows(chat, history), String(reply.id));
  // With 120 characters on screen, a saved reply of 120 takes over, while one of 80 leaves the
  // rows alone. Either way the turn counts as found.
  if (saved && (saved.text ?? '').length >= shown.length) showSavedRows(chat, history);
  return exactUser || reply !== undefined;
}

/** The reading of a reply has ended: settles its row by what became of it. */
export function endReply(chat: OpenChat, end: ReplyEnd, turn?: Turn) {
  const rowId = chat.liveRowIdRef ?? turn?.replyRowId ?? '';
  const wasLive = chat.liveReply.get();
  chat.streamRef = null;

  if (end.how === 'told') {
    if (end.event.type === 'error') appendError(chat, rowId, replyFailure(end.event));
    else turn?.outbox?.accepted();
    return finalize(chat, rowId);
  }
  // Nothing ran when the chat opened, and nothing was expected.
  if (!wasLive) return;

  const isThere = end.how === 'saved' && takeSavedTurn(chat, end.history, rowId, turn);
  finalize(chat, rowId);
  if (isThere) return;
  if (turn?.outbox && !turn.outbox.isAccepted()) {
    // Only a history that was read can show that the message is missing; after other ends the
    // outbox isn't told so.
    if (end.how === 'saved') turn.outbox.missing();
    return dropUndeliveredTurn(chat, turn);
  }
  // Reached if neither question nor reply was found and no message is left unaccepted in the
  // outbox.
  if (end.how === 'saved') {
    settleConversationActivity(chat.conversationId.get());
    if (end.failure) appendError(chat, rowId, connectionFailure(end.failure));
  }
}
