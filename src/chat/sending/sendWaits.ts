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

/** A message may wait for a network for minutes. Whoever types on in it finishes the sentence first. */
const TYPING_PAUSE_MS = 3000;
const typedOnAt = new WeakMap<OpenChat, number>();

export function sendOnceReady(chat: OpenChat): () => void {
  const { sendWaitsFor } = chat;
  let arrival: ReturnType<typeof setTimeout> | undefined;
  let typingPause: ReturnType<typeof setTimeout> | undefined;
  let { text } = chat.draft.get();
  const look = () => {
    const awaited = sendWaitsFor.get();
    if (!awaited) return;
    const hasLoadFailed = !isNewChat(chat) && chat.historyQuery.get().error && !isOutOfReach(chat);
    const isHopeless = chat.createFailed.get() || hasLoadFailed;
    if ((awaited === 'chat' && isHopeless) || !hasDraft(chat)) return cancelSendWait(chat);
    const isThere = readyToSend(chat) && !(awaited === 'uploads' && isUploading(chat));
    if (!(isThere || isOutOfReach(chat)) || isProcessing(chat) || chat.arrivingFiles.get() > 0) return;
    const typingMs = (typedOnAt.get(chat) ?? 0) + TYPING_PAUSE_MS - Date.now();
    clearTimeout(typingPause);
    if (typingMs > 0) {
      typingPause = setTimeout(look, typingMs);
      return;
    }
    cancelSendWait(chat);
    void send(chat);
  };
  const noteTyping = () => {
    const before = text;
    ({ text } = chat.draft.get());
    if (sendWaitsFor.get() && text !== before) typedOnAt.set(chat, Date.now());
  };
  const startOver = () => {
    clearTimeout(arrival);
    if (sendWaitsFor.get()) arrival = setTimeout(() => chat.arrivingFiles.set(0), LONGEST_ARRIVAL_MS);
  };
  look();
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
    ...values.map((value) => value.subscribe(look)),
    sendWaitsFor.subscribe(startOver),
  ];
  return () => {
    clearTimeout(typingPause);
    clearTimeout(arrival);
    for (const stop of stops) stop();
  };
}
