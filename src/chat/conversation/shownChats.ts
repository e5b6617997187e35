import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

/** The chats on screen, or under others, in the order in which they opened. */
const shown = createStore<readonly OpenChat[]>([]);
export const subscribeShown = shown.subscribe;

export function noteShown(chat: OpenChat): () => void {
  shown.set([...shown.get(), chat]);
  return () => shown.set(shown.get().filter((other) => other !== chat));
}

export const chatsShowing = (conversationId: string): readonly OpenChat[] =>
  shown.get().filter((chat) => chat.conversationId.get().toLowerCase() === conversationId.toLowerCase());

/** New chats are known by the keys of their routes. */
export const chatsOfKey = (chatKey: string | undefined): readonly OpenChat[] =>
  shown.get().filter((chat) => chat.parameters.get().draftKey === chatKey);

export const shownChats = (): readonly OpenChat[] => shown.get();

/** For notices that belong to no open chat. */
export const lastShownChat = (): OpenChat | undefined => shown.get().at(-1);
