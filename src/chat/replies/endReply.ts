import type { HistoryMessage } from '@/cache/messages/historyPages';
import { queryClient } from '@/cache/queryClient';
import { noteMemberRefusal } from '@/chat/conversation/sharedChatActions';
import type { OpenChat } from '@/chat/openChat';
import { isDelivered } from '@/chat/outbox/steerReceipts';
import { settleUnconfirmedSends } from '@/chat/outbox/unconfirmedSends';
import { changeRows, rowById } from '@/chat/state/rowChanges';
import { isLive, leaveRun } from '@/chat/state/run';
import { activityOf } from '@/conversations/activity/activityStore';
import { discardLocalUserMessage } from '@/conversations/activity/localSends';
import { settleConversationActivity } from '@/conversations/activity/replyEnds';
import { setCachedMessages } from '@/conversations/messages/messagesQuery';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { turnRootOf } from '@/conversations/transcript/rowRules';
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
  liveTranscript.set(conversationId, chat.chatRows.get());
}

/** What the saved messages hold of the turn. They show as soon as nothing is live any more. */
function takeSavedTurn(chat: OpenChat, history: readonly HistoryMessage[], rowId: string, turn?: Turn) {
  const conversationId = chat.conversationId.get();
  const row = rowById(chat.chatRows.get(), rowId);
  const root = turn?.clientMsgId ?? (row && turnRootOf(row));
  const savedId = chat.savedMessageIds.get(rowId) ?? activityOf(conversationId)?.assistantMessageId;
  const { exactUser, userIndex, assistantIndex } = locatePersistedLiveTurn(history, root, savedId);
  const question = history[userIndex];
  // An earlier reply may have saved it, and given it back.
  const hasArrived = exactUser && question !== undefined && isDelivered(question);
  if (hasArrived) turn?.outbox?.accepted();
  setCachedMessages(queryClient, conversationId, history);
  return { hasArrived, isAnswered: assistantIndex >= 0 };
}

/** The reading of a reply has ended: settles its row by what became of it. */
export function endReply(chat: OpenChat, end: ReplyEnd, turn?: Turn) {
  const rowId = chat.run.get().rowId ?? turn?.replyRowId ?? '';
  const wasLive = isLive(chat);
  leaveRun(chat);

  if (end.how === 'told') {
    if (end.event.type === 'error') {
      noteMemberRefusal(chat, end.event.code ?? end.event.error_code);
      appendError(chat, rowId, replyFailure(end.event));
    } else if (!end.isOther) turn?.outbox?.accepted();
    finalize(chat, rowId);
    if (end.isOther && turn?.outbox?.isAccepted() === false) settleUnconfirmedSends(chat, null);
    return;
  }
  if (end.how === 'none' || !wasLive) return;

  const history = end.how === 'saved' ? end.history : null;
  const saved = history && takeSavedTurn(chat, history, rowId, turn);
  // Whatever still runs is told by the account's feed, as soon as anybody can be reached.
  if (!history) settleConversationActivity(chat.conversationId.get());
  finalize(chat, rowId);
  if (saved?.isAnswered) return;
  if (turn?.outbox && !turn.outbox.isAccepted()) {
    if (history) turn.outbox.missing();
    return dropUndeliveredTurn(chat, turn);
  }
  if (!turn) settleUnconfirmedSends(chat, history);
  if (history && (end.failure || saved?.hasArrived)) appendError(chat, rowId, connectionFailure(end.failure));
}
