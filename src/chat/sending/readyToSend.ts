import { isDefinitelyOffline } from '@/api/connection/reconnects';
import { isPassing } from '@/api/request/apiError';
import { createAgain } from '@/chat/conversation/newConversation';
import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';

/**
 * The chat has its conversation, and it is known what stands in it, and on which computer it runs. What is sent while
 * all of it is being erased would go, too.
 */
export const readyToSend = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.runPlaceKnown.get() &&
  !chat.clearingChat.get() &&
  (chat.createdHere.get() || chat.historyQuery.get().isSuccess);

/** Nobody can say what stands in the chat: what is written for it waits in its queue. */
export const isOutOfReach = (chat: OpenChat) =>
  !isNewChat(chat) &&
  chat.runPlaceKnown.get() &&
  (isDefinitelyOffline() || isPassing(chat.historyQuery.get().error));

/** Sends as soon as the chat is ready, and does what it can to make it so. */
export function holdSendUntilReady(chat: OpenChat) {
  chat.sendWaitsFor.set('chat');
  if (isNewChat(chat)) createAgain(chat);
  else if (chat.historyQuery.get().error && !chat.historyQuery.get().isFetching) void rereadHistory(chat);
}
