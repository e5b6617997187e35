import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isBotChat } from '@/chat/state/conversationKind';
import { hasRows, useHasRows } from '@/chat/transcript/useHasRows';
import { isGuestRole } from '@/sharing/membership/chatPeople';

type History = ReturnType<OpenChat['historyQuery']['get']>;

const isReadEmpty = ({ isSuccess, data }: History) => isSuccess && !data?.length;

/** Whether the user can still make the first choices for a chat: it is their own and has no messages. */
export function isEmptyChat(chat: OpenChat): boolean {
  const belongsToOthers = isGuestRole(chat.memberRole.get()) || isBotChat(chat.record.get());
  const isFresh = isNewChat(chat) || chat.createdHere.get() || isReadEmpty(chat.historyQuery.get());
  return !hasRows(chat) && !belongsToOthers && isFresh;
}

export function useEmptyChat(chat: OpenChat): boolean {
  useHasRows(chat);
  chat.conversationId.use();
  chat.createdHere.use();
  chat.historyQuery.use(isReadEmpty);
  chat.memberRole.use(isGuestRole);
  chat.record.use(isBotChat);
  return isEmptyChat(chat);
}
