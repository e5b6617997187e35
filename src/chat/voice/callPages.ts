import type { OpenChat } from '@/chat/openChat';

/** The chats on screen, or under others, in the order in which they opened. */
let pages: readonly OpenChat[] = [];

export function joinCallPages(chat: OpenChat): () => void {
  pages = [...pages, chat];
  return () => {
    pages = pages.filter((page) => page !== chat);
  };
}

/** The chat that shows a conversation, if one does. */
export const pageOf = (conversationId: string): OpenChat | undefined =>
  pages.findLast((page) => page.conversationId.get() === conversationId);

/** Where something can be said of a call whose chat nobody sees. */
export const anyPage = (): OpenChat | undefined => pages.at(-1);
