import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { readyToSend } from './readyToSend';
import { send } from './send';

/** A wait ends with the message on its way, or with the reason why it can't be: then the composer keeps it. */
export function sendOnceReady(chat: OpenChat): () => void {
  const look = () => {
    if (!chat.sendWhenReady.get()) return;
    const isHopeless = chat.createFailed.get() || (!isNewChat(chat) && chat.historyQuery.get().error);
    if (isHopeless || !chat.composerText.get().trim()) return chat.sendWhenReady.set(false);
    if (!readyToSend(chat)) return;
    chat.sendWhenReady.set(false);
    void send(chat);
  };
  look();
  const values = [chat.historyQuery, chat.createFailed, chat.composerText];
  const stops = values.map((value) => value.subscribe(look));
  return () => {
    for (const stop of stops) stop();
  };
}
