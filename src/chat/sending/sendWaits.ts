import { hasDraft } from '@/chat/draft/draft';
import { isUploading } from '@/chat/draft/stagedUploads';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isProcessing } from '@/chat/state/processingFiles';
import { cancelSendWait } from '@/chat/state/sendingState';
import { isOutOfReach, readyToSend } from './readyToSend';
import { send } from './send';

/** Files may never arrive, because Android can end the screen that waits for a file picker. */
const LONGEST_ARRIVAL_MS = 60_000;

/** A message may wait for a network for minutes. If the user types on in it, it isn't sent in mid-sentence. */
const TYPING_PAUSE_MS = 3000;
const lastTypedAt = new WeakMap<OpenChat, number>();

/** Sends a draft by itself if the user has sent it before the chat or its files were ready. */
export function sendOnceReady(chat: OpenChat): () => void {
  const { sendWaitsFor } = chat;
  let arrivalTimeout: ReturnType<typeof setTimeout> | undefined;
  let typingPause: ReturnType<typeof setTimeout> | undefined;
  let { text } = chat.draft.get();
  const sendIfReady = () => {
    const awaited = sendWaitsFor.get();
    if (!awaited) return;
    const isOffline = isOutOfReach(chat);
    const hasLoadFailed = !isNewChat(chat) && chat.historyQuery.get().error && !isOffline;
    const cannotBecomeReady = chat.createFailed.get() || hasLoadFailed;
    if ((awaited === 'chat' && cannotBecomeReady) || !hasDraft(chat)) return cancelSendWait(chat);
    if (isProcessing(chat) || chat.arrivingFiles.get() > 0) return;
    const awaitsUploads = awaited === 'uploads' && isUploading(chat);
    // Without a connection, the message goes into the queue, which needs neither the chat nor the uploads.
    if (!isOffline && (!readyToSend(chat) || awaitsUploads)) return;
    const remainingPauseMs = (lastTypedAt.get(chat) ?? 0) + TYPING_PAUSE_MS - Date.now();
    clearTimeout(typingPause);
    if (remainingPauseMs > 0) {
      typingPause = setTimeout(sendIfReady, remainingPauseMs);
      return;
    }
    cancelSendWait(chat);
    void send(chat);
  };
  const noteTyping = () => {
    const before = text;
    ({ text } = chat.draft.get());
    if (sendWaitsFor.get() && text !== before) lastTypedAt.set(chat, Date.now());
  };
  const restartArrivalTimeout = () => {
    clearTimeout(arrivalTimeout);
    if (sendWaitsFor.get()) arrivalTimeout = setTimeout(() => chat.arrivingFiles.set(0), LONGEST_ARRIVAL_MS);
  };
  sendIfReady();
  const values = [
    chat.historyQuery,
    chat.runPlaceKnown,
    chat.clearingChat,
    chat.createFailed,
    chat.draft,
    chat.uploads,
    chat.arrivingFiles,
    chat.processingFiles,
  ];
  const stops = [
    chat.draft.subscribe(noteTyping),
    ...values.map((value) => value.subscribe(sendIfReady)),
    sendWaitsFor.subscribe(restartArrivalTimeout),
  ];
  return () => {
    clearTimeout(typingPause);
    clearTimeout(arrivalTimeout);
    for (const stop of stops) stop();
  };
}
