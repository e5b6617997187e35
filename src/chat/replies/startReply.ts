import type { OpenChat } from '@/chat/openChat';
import type { OutboxCallbacks } from '@/chat/outbox/outboxCallbacks';
import type { RunRequest } from '@/chat/replies/streams/runRequest';
import { isChatUserSignedIn } from '@/chat/state/chatIdentity';
import { beginRun, markAccepted, startReading } from '@/chat/state/run';
import type { ChatSelection } from '@/conversations/models/chatModels';
import { touchLiveStream } from '@/conversations/transcript/recentChatCaches';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';
import { followReply } from './followReply';

/** A message and the reply that it requests. */
export type TurnRequest = Omit<RunRequest, 'model' | 'reasoningEffort' | 'language' | 'incognito'> & {
  replyRowId: string;
  /** Id of the user's message, also on the server. Missing when a reply is regenerated. */
  clientMsgId?: string;
  selection: ChatSelection;
  outbox?: OutboxCallbacks;
};

/** Returns false if another account has signed in: nothing was sent. */
export function startReply(chat: OpenChat, turn: TurnRequest): boolean {
  const { conversationId, replyRowId, clientMsgId, selection, outbox, ...request } = turn;
  if (!isChatUserSignedIn(chat)) {
    outbox?.missing();
    return false;
  }
  touchLiveStream(conversationId);
  const isShown = chat.mounted && chat.conversationId.get() === conversationId;
  const openStream = (isCurrent: () => boolean) =>
    followReply(
      chat,
      { conversationId, isCurrent, turn },
      {
        ...request,
        clientMsgId,
        model: selection.model,
        reasoningEffort: selection.effort,
        language: copyLang(getUiLanguage()),
        surfaceKind: chat.parameters.get().surfaceKind,
        ...(chat.incognitoChosen.get() && { incognito: true }),
        onRequestSent: outbox?.sent,
        onAccepted() {
          markAccepted(chat, replyRowId);
          outbox?.accepted();
        },
        onRejected: outbox?.rejected,
        onRequestClosed: outbox?.uncertain,
      },
    );
  if (!isShown) {
    // The user has opened another chat while files were uploaded. The message is sent, but nobody reads its reply.
    openStream(() => false).abandon();
    return true;
  }
  beginRun(chat, replyRowId);
  startReading(chat, openStream);
  return true;
}
