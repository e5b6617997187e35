import { hasDraft } from '@/chat/composer-bar/draft';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { isProcessing } from '@/chat/sending/processingFiles';
import { isUploading } from './attachments/stagedUploads';
import { isOutOfReach, readyToSend } from './readyToSend';
import { send } from './send';

export const cancelSendWait = ({ sendWaitsFor }: OpenChat) => sendWaitsFor.set(null);

/** A wait ends with the message on its way, or with the reason why it can't be: then the composer keeps it. */
export function sendOnceReady(chat: OpenChat): () => void {
  const { sendWaitsFor } = chat;
  const look = () => {
    const awaited = sendWaitsFor.get();
    if (!awaited) return;
    const isUnreadable = !isNewChat(chat) && chat.historyQuery.get().error && !isOutOfReach(chat);
    const isHopeless = chat.createFailed.get() || isUnreadable;
    if ((awaited === 'chat' && isHopeless) || !hasDraft(chat)) return cancelSendWait(chat);
    const isThere = readyToSend(chat) && !(awaited === 'uploads' && isUploading(chat));
    if (!(isThere || isOutOfReach(chat)) || isProcessing(chat)) return;
    cancelSendWait(chat);
    void send(chat);
  };
  look();
  const values = [
    chat.historyQuery,
    chat.runPlaceKnown,
    chat.createFailed,
    chat.draft,
    chat.uploads,
    chat.processingFiles,
  ];
  const stops = values.map((value) => value.subscribe(look));
  return () => {
    for (const stop of stops) stop();
  };
}
