import { api } from '@/api/api';
import { isCutOff, subscribeCutOff } from '@/api/connection/connectionStatus';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { waitForRetry } from '@/cache/queryRetries';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, followOutbox } from '@/chat/outbox/chatOutbox';
import { reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { resumeLiveReply } from '@/chat/replies/resumeLiveReply';
import { isProcessing } from '@/chat/state/processingFiles';
import { isLive, onLiveChange } from '@/chat/state/run';
import { t } from '@/i18n/translation';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { ignoreFailure } from '@/lib/faults';
import { findArrived } from './confirmOutbox';
import { readyToSend } from './readyToSend';
import { sendQueued } from './send';

/** Returns the first waiting message, or null if it can't be sent now: all others wait behind it. */
function nextInQueue(chat: OpenChat) {
  const [head] = chatOutbox(chat).state.get().items;
  const isWaiting =
    head?.status === 'queued' && !head.restoreBlocked && !chat.withdrawingIds.get().has(head.id);
  const isFree =
    chat.mounted &&
    !isLive(chat) &&
    !chat.startingSend.get() &&
    !chat.regenerating.get() &&
    !chat.stopping.get() &&
    !isProcessing(chat);
  return isWaiting && isFree && !isCutOff() && readyToSend(chat) ? head : null;
}

/** Asks the server until it knows whether a reply is running. */
async function statusOf(chat: OpenChat, isStillNext: () => boolean) {
  for (let failures = 1; ; failures += 1) {
    const status = await api.streamingStatus(chat.conversationId.get());
    if (!status.unknown) return status;
    await waitForRetry(failures);
    if (!isStillNext()) return status;
  }
}

/**
 * The message may have arrived before it was edited. If so, the user decides whether to send the edited one,
 * too.
 */
async function holdBackIfOldOneArrived(
  chat: OpenChat,
  { id, replaces }: OutboxRow,
  isStillNext: () => boolean,
) {
  if (!replaces) return;
  for (let failures = 1; isStillNext(); failures += 1) {
    const arrived = await findArrived(chat, [replaces]).catch(() => null);
    if (arrived) {
      const isHeld = arrived.has(replaces);
      await chatOutbox(chat).update((rows) =>
        rows.map((row) => (row.id === id ? { ...row, replaces: undefined, restoreBlocked: isHeld } : row)),
      );
      if (isHeld) chat.surroundings.toast.info(t('chat.queueArrived'));
      return;
    }
    await waitForRetry(failures);
  }
}

/** Sends waiting messages one after the other, as soon as nothing prevents it. */
export function autoSendQueued(chat: OpenChat): () => void {
  let isSending = false;

  async function sendNext() {
    const next = nextInQueue(chat);
    if (!next || isSending) return;
    isSending = true;
    const outbox = chatOutbox(chat);
    const isStillNext = () => chat.mounted && nextInQueue(chat)?.id === next.id;
    try {
      // Another device may have requested a reply that isn't known here, and a new message would end it.
      const status = await statusOf(chat, isStillNext);
      if (status.is_streaming && !status.reply_complete) return resumeLiveReply(chat);
      await holdBackIfOldOneArrived(chat, next, isStillNext);
      if (isStillNext()) await sendQueued(chat, outbox, next.id);
    } catch (failure) {
      ignoreFailure(failure);
      reportQueueSaveFailed(chat);
      return;
    } finally {
      isSending = false;
    }
    void sendNext();
  }

  const sendIfPossible = () => void sendNext();
  const values = [
    chat.startingSend,
    chat.regenerating,
    chat.stopping,
    chat.processingFiles,
    chat.withdrawingIds,
    chat.historyQuery,
    chat.runPlaceKnown,
    chat.clearingChat,
  ];
  return combineUnsubscribes(
    ...values.map((value) => value.subscribe(sendIfPossible)),
    onLiveChange(chat, sendIfPossible),
    subscribeCutOff(sendIfPossible),
    followOutbox(chat, sendIfPossible),
  );
}
