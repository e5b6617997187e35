import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

const shown = createStore<readonly OpenChat[]>([]);
export const subscribeShown = shown.subscribe;

export function registerShownChat(chat: OpenChat): () => void {
  shown.set([...shown.get(), chat]);
  return () => shown.set(shown.get().filter((other) => other !== chat));
}

export const chatsShowing = (conversationId: string): readonly OpenChat[] =>
  shown.get().filter((chat) => chat.conversationId.get().toLowerCase() === conversationId.toLowerCase());

export const shownChats = (): readonly OpenChat[] => shown.get();

export const lastShownChat = (): OpenChat | undefined => shown.get().at(-1);
