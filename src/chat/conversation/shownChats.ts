import type { OpenChat } from '@/chat/openChat';

/** The chats on screen, or under others, in the order in which they opened. */
let shown: readonly OpenChat[] = [];

export function noteShown(chat: OpenChat): () => void {
  shown = [...shown, chat];
  return () => {
    shown = shown.filter((other) => other !== chat);
  };
}

export const chatsShowing = (conversationId: string): readonly OpenChat[] =>
  shown.filter((chat) => chat.conversationId.get().toLowerCase() === conversationId.toLowerCase());

/** New chats are known by the keys of their routes. */
export const chatsOfKey = (chatKey: string | undefined): readonly OpenChat[] =>
  shown.filter((chat) => chat.parameters.get().draftKey === chatKey);

export const shownChats = (): readonly OpenChat[] => shown;

/** For what concerns no chat that is shown. */
export const lastShownChat = (): OpenChat | undefined => shown.at(-1);
