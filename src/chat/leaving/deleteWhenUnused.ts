import { deleteUnusedChat } from '@/chat/conversation/newConversation';
import { hasDraft } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, isIncognito } from '@/chat/outbox/chatOutbox';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isBotChat, isTempChat } from '@/chat/state/conversationKind';
import { callPlace } from '@/chat/voice/callPlace';
import { lateReloadWouldReopen } from '@/update/gate/routeRules';

const isEmpty = (chat: OpenChat) => {
  const { isSuccess, data } = chat.historyQuery.get();
  const isSilent = !chat.chatRows.get().length && !chat.voiceRows.get().length;
  return isSilent && (chat.createdHere.get() || (isSuccess && !data?.length));
};

/** Waiting messages still need their chat, and so does a draft that no new chat takes over. */
function holdsUnsentText(chat: OpenChat): boolean {
  const { ready, items } = chatOutbox(chat).state.get();
  return !ready || items.length > 0 || (!chat.createdHere.get() && hasDraft(chat));
}

const shouldDeleteEmpty = (chat: OpenChat) =>
  !isNewChat(chat) &&
  isTempChat(chat) &&
  isEmpty(chat) &&
  !holdsUnsentText(chat) &&
  callPlace(chat) !== 'here' &&
  !chat.chatUsed &&
  !chat.run.get().reading &&
  !isIncognito(chat) &&
  (chat.createdHere.get() || chat.memberRole.get() === 'owner') &&
  !isBotChat(chat.record.get()) &&
  !chat.appContext.get() &&
  !chat.record.get()?.context_kind &&
  !lateReloadWouldReopen(chat.conversationId.get());

/** The server creates a conversation as soon as a new chat opens, so an unused one has to be deleted. */
export const deleteWhenUnused = (chat: OpenChat) => () => {
  if (shouldDeleteEmpty(chat)) void deleteUnusedChat(chat.conversationId.get());
};
