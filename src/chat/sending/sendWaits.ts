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

export function sendOnceReady(chat: OpenChat): () => void {
  const { sendWaitsFor } = chat;
  let arrival: ReturnType<typeof setTimeout> | undefined;
  const look = () => {
    const awaited = sendWaitsFor.get();
    if (!awaited) return;
    const hasLoadFailed = !isNewChat(chat) && chat.historyQuery.get().error && !isOutOfReach(chat);
    const isHopeless = chat.createFailed.get() || hasLoadFailed;
    if ((awaited === 'chat' && isHopeless) || !hasDraft(chat)) return cancelSendWait(chat);
    const isThere = readyToSend(chat) && !(awaited === 'uploads' && isUploading(chat));
    if (!(isThere || isOutOfReach(chat)) || isProcessing(chat) || chat.arrivingFiles.get() > 0) return;
    cancelSendWait(chat);
    void send(chat);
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
  const stops = [...values.map((value) => value.subscribe(look)), sendWaitsFor.subscribe(startOver)];
  return () => {
    clearTimeout(arrival);
    for (const stop of stops) stop();
  };
}
