import { hasDraft } from '@/chat/composer-bar/draft';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { isUploading } from './attachments/stagedUploads';
import { readyToSend } from './readyToSend';
import { send } from './send';

/** A wait ends with the message on its way, or with the reason why it can't be: then the composer keeps it. */
export function sendOnceReady(chat: OpenChat): () => void {
  const { sendWhenReady, sendAfterUploads } = chat;
  const look = () => {
    if (!sendWhenReady.get() && !sendAfterUploads.get()) return;
    const isHopeless = chat.createFailed.get() || (!isNewChat(chat) && chat.historyQuery.get().error);
    if ((sendWhenReady.get() && isHopeless) || !hasDraft(chat)) {
      sendWhenReady.set(false);
      sendAfterUploads.set(false);
      return;
    }
    if ((sendAfterUploads.get() && isUploading(chat)) || !readyToSend(chat) || chat.processingFiles.get())
      return;
    sendWhenReady.set(false);
    sendAfterUploads.set(false);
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
