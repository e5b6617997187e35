import { setLive, takeStream } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { isOwnChat } from '@/chat/opening/chatIdentity';
import { settleAssistantBubble } from '@/chat/rows/replyRows';
import type { OutboxCallbacks } from '@/chat/sending/queue/outboxCallbacks';
import { changeRow } from '@/chat/transcript/rowChanges';
import type { ChatSelection } from '@/conversations/models/chatModels';
import { touchLiveStream } from '@/conversations/transcript/recentChatCaches';
import type { RunRequest } from '@/conversations/turns/runRequest';
import { getUiLanguage } from '@/i18n/translation';
import { followReply } from './followReply';

/** One turn: what the user sent, and the row that shows the reply. */
export type Turn = Omit<RunRequest, 'model' | 'reasoningEffort' | 'language' | 'incognito'> & {
  replyRowId: string;
  /** Id of the user's row, which the server saves the message under. Missing when a reply is asked for anew. */
  clientMsgId?: string;
  selection: ChatSelection;
  /** What becomes of the message itself, whoever is still looking. */
  outbox?: OutboxCallbacks;
};

/** Asks for a reply and shows it as it comes. False when the account has changed: nothing was sent. */
export function startStream(chat: OpenChat, turn: Turn): boolean {
  const { conversationId, replyRowId, clientMsgId, selection, outbox, ...request } = turn;
  if (!isOwnChat(chat)) {
    outbox?.missing();
    return false;
  }
  touchLiveStream(conversationId);
  // Files may have taken so long that the user has gone on to another chat: the message goes out all the same.
  const isShown = chat.mounted && chat.conversationId.get() === conversationId;
  const isCurrent = isShown ? takeStream(chat) : () => false;
  if (isShown) {
    chat.stream?.abandon();
    // A bot that was still writing goes on at the server: what it has said stays in its own row.
    if (chat.botTurn) changeRow(chat, chat.botTurn.id, settleAssistantBubble);
    chat.botTurn = null;
    chat.liveRowId = replyRowId;
    chat.stopped = false;
    chat.stoppedUserId = null;
    setLive(chat, true);
    if (chat.memberRole.get() === 'member') chat.memberTurnChat.set(true);
  }
  const reading = followReply(
    chat,
    { conversationId, isCurrent, turn },
    {
      ...request,
      clientMsgId,
      model: selection.model,
      reasoningEffort: selection.effort,
      language: getUiLanguage(),
      surfaceKind: chat.parameters.get().surfaceKind,
      ...(chat.incognitoChosen.get() && { incognito: true }),
      onRequestSent: outbox?.sent,
      onAccepted: outbox?.accepted,
      onRejected: outbox?.rejected,
      onRequestClosed: outbox?.uncertain,
    },
  );
  if (isShown) chat.stream = reading;
  else reading.abandon();
  return true;
}
