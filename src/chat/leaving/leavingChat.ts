import { deleteUnusedChat } from '@/chat/conversation/newConversation';
import { hasDraft } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, isIncognito } from '@/chat/outbox/chatOutbox';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isBotChat, isTempChat } from '@/chat/state/conversationKind';
import { callPlace } from '@/chat/voice/callHere';
import { lateReloadWouldReopen } from '@/update/gate/routeRules';

/** Made on this screen, or read and found empty. */
const isEmpty = (chat: OpenChat) => {
  const { isSuccess, data } = chat.historyQuery.get();
  const isSilent = !chat.chatRows.get().length && !chat.voiceRows.get().length;
  return isSilent && (chat.createdHere.get() || (isSuccess && !data?.length));
};

/** What waits to be sent needs its chat. A draft does so too, unless the next new chat takes it over. */
function isAwaited(chat: OpenChat): boolean {
  const { ready, items } = chatOutbox(chat).state.get();
  return !ready || items.length > 0 || (!chat.createdHere.get() && hasDraft(chat));
}

/** Only a chat of the user's own beside the main one, in which nothing was ever said. Incognito chats go anyway. */
const shouldDeleteEmpty = (chat: OpenChat) =>
  !isNewChat(chat) &&
  isTempChat(chat) &&
  isEmpty(chat) &&
  !isAwaited(chat) &&
  callPlace(chat) !== 'here' &&
  !chat.chatUsed &&
  !chat.run.get().reading &&
  !isIncognito(chat) &&
  (chat.createdHere.get() || chat.memberRole.get() === 'owner') &&
  !isBotChat(chat.record.get()) &&
  // An app, a file or a page keeps its chat, also an empty one.
  !chat.appContext.get() &&
  !chat.record.get()?.context_kind &&
  !lateReloadWouldReopen(chat.conversationId.get());

/** The server keeps a conversation from the moment a new chat opens: it goes when nobody needed it. */
export const deleteWhenUnused = (chat: OpenChat) => () => {
  if (shouldDeleteEmpty(chat)) void deleteUnusedChat(chat.conversationId.get());
};
