import { createOutbox, type Outbox, openOutbox } from '@/cache/outbox/outboxStore';
import type { OpenChat } from '@/chat/openChat';
import { perChat } from '@/chat/state/perChat';

/** Messages of incognito chats are never stored, so their outbox is gone when the screen closes. */
const temporaryOutbox = perChat(() => createOutbox(null));

export const isIncognito = (chat: OpenChat) => chat.incognitoChosen.get() || chat.incognitoFlagged.get();

export const chatOutbox = (chat: OpenChat): Outbox =>
  isIncognito(chat) ? temporaryOutbox(chat) : openOutbox(chat.user.id, chat.conversationId.get());

export function useWaitingMessages(chat: OpenChat) {
  chat.conversationId.use();
  chat.incognitoChosen.use();
  chat.incognitoFlagged.use();
  return chatOutbox(chat).state.use(({ items }) => items);
}

/** Follows another outbox when the chat becomes incognito. Whoever follows a chat starts anew when its id changes. */
export function followOutbox(chat: OpenChat, listener: () => void): () => void {
  let stop = () => {};
  const follow = () => {
    stop();
    stop = chatOutbox(chat).state.subscribe(listener);
    listener();
  };
  const stops = [chat.incognitoChosen, chat.incognitoFlagged].map((flag) => flag.subscribe(follow));
  follow();
  return () => {
    for (const end of [stop, ...stops]) end();
  };
}
