import { api } from '@/api/api';
import type { SteerReceipt } from '@/api/endpoints/chat/replyControl';
import { appSiteOn } from '@/api/origins/networkHints';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { ApiError, QUEUE_NEXT_TURN } from '@/api/request/apiError';
import { takeOutboxFiles } from '@/cache/outbox/outboxFiles';
import { handleMemberFailure } from '@/chat/conversation/sharedChatActions';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { applySteerReceipt, deliveryOf, refreshSteerState } from '@/chat/outbox/steerReceipts';
import { rememberSteer } from '@/chat/outbox/steerRecords';
import { isChatUserSignedIn } from '@/chat/state/chatIdentity';
import { perChat } from '@/chat/state/perChat';
import { changeRow } from '@/chat/state/rowChanges';
import { isLive, onLiveChange } from '@/chat/state/run';
import { forgetConversationUserMessage } from '@/conversations/activity/localSends';
import { attachmentErrorKind, userErrorMessage } from '@/i18n/errorWording';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage, t } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';
import { timestampIso, timestampMillis } from '@/lib/timestamps';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { untilInFront } from '@/platform/system/untilInFront';
import { outgoingText } from './messageParts';
import { moveToTray, removeStored, restoreDraft } from './sendFailures';
import type { SentMessage } from './sentMessage';

/** Pauses between attempts to send a message that the server hasn't responded to, in milliseconds. */
export const STEER_RETRY_LADDER_MS = [700, 1500, 3000, 5000, 5000] as const;
/** Between attempts while the server is busy, or doesn't know the running reply yet. */
const BUSY_RETRY_MS = 900;
const MOST_RETRIES = 7;

/** "taken" means that the running reply has the message, and "next turn" that no reply is running. */
type SteerOutcome = 'taken' | 'waits' | 'failed' | 'next turn';

const statusOf = (error: unknown) => (error instanceof ApiError ? error.status : -1);
const isUnanswered = (status: number) => status === 0 || status === 408 || status >= 500;

/** In the background, Android lets an app send nothing except during a call. */
const untilNetworkAllowed = async () => voiceCallInProgress() || untilInFront();

/** Treated like the server's own answer 409. */
const refused = () => new ApiError(409, 'The reply did not take the message');

async function sendWithRetries(chat: OpenChat, sent: SentMessage, call: () => Promise<SteerReceipt>) {
  let unanswered = 0;
  for (let retries = 0; ; retries += 1) {
    try {
      return await call();
    } catch (error) {
      const status = statusOf(error);
      // The server has no running reply for this message, so the message mustn't keep one marked as running.
      if (status === 409) forgetConversationUserMessage(sent.conversationId, sent.message.id);
      const isUnansweredCall = isUnanswered(status) && status !== 503;
      const pauseMs = isUnansweredCall ? STEER_RETRY_LADDER_MS[unanswered] : BUSY_RETRY_MS;
      const isBusy = status === 409 || status === 503;
      const canRetry = isUnansweredCall || (isBusy && isLiveHere(chat, sent));
      const isTooLate = appSiteOn() && error instanceof ApiError && error.code === QUEUE_NEXT_TURN;
      const isLastTry = retries === MOST_RETRIES || pauseMs === undefined;
      if (!canRetry || isTooLate || isLastTry || !isChatUserSignedIn(chat)) throw error;
      if (isUnansweredCall) {
        unanswered += 1;
        await untilNetworkAllowed();
      }
      await pauseWhileLive(chat, pauseMs);
    }
  }
}

async function pauseWhileLive(chat: OpenChat, ms: number) {
  let stop = () => {};
  const change = new Promise<void>((resolve) => {
    stop = onLiveChange(chat, resolve);
  });
  await Promise.race([pause(ms), change]);
  stop();
}

const isLiveHere = (chat: OpenChat, { isShown }: SentMessage) => isShown() && isLive(chat);

async function receiptFromHistory(chat: OpenChat, { message }: SentMessage): Promise<SteerReceipt | null> {
  const state = await refreshSteerState(chat, message.id).catch(() => null);
  if (!state?.found || state.receipt?.accepted === false) return null;
  const delivery = deliveryOf(state.receipt) ?? 'steered';
  return { accepted: true, delivery };
}

/** Keeps a copy of the message, in case the reply ends without reading it. */
async function storeAcceptedSteer(chat: OpenChat, sent: SentMessage, receipt: SteerReceipt) {
  const { message, conversationId, isShown } = sent;
  // The outbox deletes its copies of the files together with the message, and the original files may be gone.
  const kept = sent.outbox.state.get().items.find(({ id }) => id === message.id);
  const files = await takeOutboxFiles(message.id, kept?.files ?? message.files);
  const delivery = deliveryOf(receipt) === 'held' ? 'held' : 'steered';
  const item = { ...message, files, status: 'queued' as const };
  const record = { userId: chat.user.id, conversationId, delivery, item } as const;
  rememberSteer(record, { alsoOnDevice: !isIncognito(chat) });
  await removeStored(chat, sent);
  if (!isShown()) return;
  applySteerReceipt(chat, message.id, receipt);
  const at = timestampMillis(receipt.created_at);
  if (at) changeRow(chat, message.id, (row) => ({ ...row, at: timestampIso(at) }));
}

/** Messages enter a reply in the order in which they were written. */
const queueOfChat = perChat(() => createQueue());

/** Sends a message into the running reply. */
export async function steerMessage(
  chat: OpenChat,
  sent: SentMessage,
  blocks: readonly AttachmentBlock[],
): Promise<SteerOutcome> {
  const { message, conversationId, continueReply } = sent;
  const extras = {
    skillId: message.skill?.id,
    connectorIds: message.mentionChips.map(({ id }) => id),
    scenarioIntent: message.scenario,
    language: copyLang(getUiLanguage()),
  };
  const { id, selection } = message;
  const call = async () => {
    const text = outgoingText(message);
    const receipt = await api.steerSession(
      conversationId,
      text,
      blocks,
      id,
      // The server expects a control device, for which the app has no use.
      '',
      selection,
      extras,
      continueReply,
    );
    if (receipt.accepted === false || receipt.delivery === 'returned') throw refused();
    return receipt;
  };
  try {
    const receipt = await queueOfChat(chat)(() => sendWithRetries(chat, sent, call));
    await storeAcceptedSteer(chat, sent, receipt);
    return 'taken';
  } catch (error) {
    return handleFailure(chat, sent, error);
  }
}

async function handleFailure(chat: OpenChat, sent: SentMessage, error: unknown): Promise<SteerOutcome> {
  const status = statusOf(error);
  if (status === 409) {
    if (sent.isShown() && !isLive(chat)) return 'next turn';
    await moveToTray(chat, sent, { status: 'queued', afterTurn: true });
    return 'waits';
  }
  const { toast } = chat.surroundings;
  if (isUnanswered(status)) {
    const receipt = sent.isShown() ? await receiptFromHistory(chat, sent) : null;
    if (receipt) {
      await storeAcceptedSteer(chat, sent, receipt);
      return 'taken';
    }
    await moveToTray(chat, sent, { status: 'unconfirmed' });
    if (sent.isShown()) toast.info(t('chat.queueUnconfirmed'));
    return 'failed';
  }
  await restoreDraft(chat, sent);
  if (!sent.isShown()) return 'failed';
  if (handleMemberFailure(chat, error)) return 'failed';
  const isAboutFiles = attachmentErrorKind(error) !== null;
  toast.show(isAboutFiles ? userErrorMessage(error) : t('chat.sendFailedRecovered'), 'error');
  return 'failed';
}
