/*
 * Subscribes to several fields of a chat and combines them: rows, a guest role or a bot chat rule
 * emptiness out, and then one of three signs suffices.
 */
import { isBotChat } from '@/chat/conversation/conversationKind';
import type { OpenChat } from '@/chat/openChat';
import { NEW_CHAT } from '@/chat/opening/chatIdentity';
import { useHasRows } from '@/chat/transcript/useHasRows';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** Nothing was said yet, and the user is the one to begin. */
export function useEmptyChat(chat: OpenChat): boolean {
  const hasRows = useHasRows(chat);
  const isNew = chat.conversationId.use((id) => id === NEW_CHAT);
  const createdHere = chat.createdHere.use();
  // A history that is still loading or has failed doesn't count as empty.
  const isReadEmpty = chat.historyQuery.use(({ isSuccess, data }) => isSuccess && !data?.length);
  const ofOthers = chat.memberRole.use(isGuestRole);
  const amongBots = chat.record.use(isBotChat);
  return !hasRows && !ofOthers && !amongBots && (isNew || createdHere || isReadEmpty);
}
