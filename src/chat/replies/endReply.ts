import type { HistoryMessage } from '@/cache/messages/historyPages';
import { queryClient } from '@/cache/queryClient';
import { noteMemberRefusal } from '@/chat/conversation/sharedChatActions';
import type { OpenChat } from '@/chat/openChat';
import { isDelivered } from '@/chat/outbox/steerReceipts';
import { settleUnconfirmedSends } from '@/chat/outbox/unconfirmedSends';
import { isEmptyReplyPlaceholder, settleAssistantBubble } from '@/chat/state/replyRows';
import { changeRow, changeRows, rowById, withRow } from '@/chat/state/rowChanges';
import { endRun, forgetReading, isLive } from '@/chat/state/run';
import { activityOf, getChatActivitySnapshot } from '@/conversations/activity/activityStore';
import { discardLocalUserMessage } from '@/conversations/activity/localSends';
import { settleConversationActivity } from '@/conversations/activity/replyEnds';
import { setCachedMessages } from '@/conversations/messages/messagesQuery';
import { connectionFailure, type ReplyFailure, replyFailure } from '@/conversations/reply/replyFailure';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { isRunningReply, turnRootOf } from '@/conversations/transcript/rowRules';
import { locatePersistedLiveTurn } from '@/conversations/transcript/savedTurns';
import type { ReplyEnd } from './readReplyAcrossCuts';
import type { TurnRequest } from './startReply';

/** Shows below the reply why it failed. */
export function appendError(chat: OpenChat, rowId: string, { errorKind, errorMessage }: ReplyFailure) {
  changeRow(chat, rowId, (row) => ({
    ...settleAssistantBubble(row),
    errored: true,
    errorKind,
    errorMessage,
  }));
}

/** Marks the reply as ended, and removes empty rows of earlier attempts. */
export function finalize(chat: OpenChat, rowId: string) {
  changeRows(chat, (rows) => {
    const isLeftOver = (row: (typeof rows)[number]) =>
      row.id !== rowId && isRunningReply(row) && isEmptyReplyPlaceholder(row);
    const remaining = rows.some(isLeftOver) ? rows.filter((row) => !isLeftOver(row)) : rows;
    return withRow(remaining, rowId, settleAssistantBubble);
  });
  endRun(chat);
  afterTurnRefresh(chat);
}

/** While the account's event stream is connected, it delivers the saved messages. */
function afterTurnRefresh(chat: OpenChat) {
  void queryClient.invalidateQueries({
    queryKey: ['messages', chat.conversationId.get()],
    refetchType: getChatActivitySnapshot().connection === 'connected' ? 'none' : 'active',
  });
  void queryClient.invalidateQueries({ queryKey: ['threads'] });
}

function dropUndeliveredTurn(chat: OpenChat, { clientMsgId, replyRowId }: TurnRequest) {
  const conversationId = chat.conversationId.get();
  if (clientMsgId) discardLocalUserMessage(conversationId, clientMsgId);
  settleConversationActivity(conversationId);
  changeRows(chat, (rows) => rows.filter(({ id }) => id !== clientMsgId && id !== replyRowId));
  liveTranscript.set(conversationId, chat.chatRows.get());
}

/** Returns whether the server has the message, and whether it has a reply to it. */
function applySavedHistory(
  chat: OpenChat,
  history: readonly HistoryMessage[],
  rowId: string,
  turn?: TurnRequest,
) {
  const conversationId = chat.conversationId.get();
  const row = rowById(chat.chatRows.get(), rowId);
  const root = turn?.clientMsgId ?? (row && turnRootOf(row));
  const savedId = chat.savedMessageIds.get(rowId) ?? activityOf(conversationId)?.assistantMessageId;
  const { exactUser, userIndex, assistantIndex } = locatePersistedLiveTurn(history, root, savedId);
  const question = history[userIndex];
  // The message may be saved only because an earlier reply received it and ended without reading it.
  const hasArrived = exactUser && question !== undefined && isDelivered(question);
  if (hasArrived) turn?.outbox?.accepted();
  setCachedMessages(queryClient, conversationId, history);
  return { hasArrived, isAnswered: assistantIndex >= 0 };
}

/** `turn` is missing for a reply that wasn't requested on this screen. */
export function endReply(chat: OpenChat, end: ReplyEnd, turn?: TurnRequest) {
  const rowId = chat.run.get().rowId ?? turn?.replyRowId ?? '';
  const wasLive = isLive(chat);
  forgetReading(chat);

  if (end.how === 'event') {
    const { event, answersOther } = end;
    if (event.type === 'error') {
      noteMemberRefusal(chat, event.code ?? event.error_code);
      appendError(chat, rowId, replyFailure(event));
    } else if (!answersOther) {
      // A reply proves that its message has arrived.
      turn?.outbox?.accepted();
    }
    finalize(chat, rowId);
    // The reply answered another message, so nobody knows whether this one has arrived.
    if (answersOther && turn?.outbox?.isAccepted() === false) settleUnconfirmedSends(chat, null);
    return;
  }
  if (end.how === 'notRunning' || !wasLive) return;

  const history = end.how === 'saved' ? end.history : null;
  const saved = history && applySavedHistory(chat, history, rowId, turn);
  // If the reply is still running, the account's event stream shows it again once the server can be reached.
  if (!history) settleConversationActivity(chat.conversationId.get());
  finalize(chat, rowId);
  if (saved?.isAnswered) return;
  if (turn?.outbox && !turn.outbox.isAccepted()) {
    if (history) turn.outbox.missing();
    return dropUndeliveredTurn(chat, turn);
  }
  if (!turn) settleUnconfirmedSends(chat, history);
  if (end.failure || saved?.hasArrived) appendError(chat, rowId, connectionFailure(end.failure));
}
