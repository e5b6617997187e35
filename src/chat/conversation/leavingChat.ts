import type { OpenChat } from '@/chat/openChat';
import { isNewChat, isTemporaryRequested } from '@/chat/opening/chatIdentity';
import { deleteUnusedChat } from './newConversation';

/** Only a chat that was made on this screen, and in which nothing was ever said. */
const isUnused = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.createdHere.get() &&
  isTemporaryRequested(chat) &&
  !chat.chatUsedRef &&
  !chat.streamRef &&
  chat.chatRows.get().length === 0;

/** The server keeps a conversation from the moment a new chat opens: it goes when nobody needed it. */
export const deleteWhenUnused = (chat: OpenChat) => () => {
  if (isUnused(chat)) void deleteUnusedChat(chat.conversationId.get());
};
