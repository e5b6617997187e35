import { setNewDraftAside } from '@/chat/draft/keepDraft';
import type { OpenChat } from '@/chat/openChat';
import { hasRows } from '@/chat/transcript/useHasRows';

/**
 * After a reload, a new chat in which nothing was sent still counts as new: its draft moves on to the next new chat.
 */
export function continueAsNewChat(chat: OpenChat): (() => void) | undefined {
  if (!chat.wasNewBefore) return undefined;
  const look = () => {
    const { isSuccess, data } = chat.historyQuery.get();
    if (!isSuccess || data?.length || hasRows(chat) || chat.chatUsed || chat.createdHere.get()) return;
    setNewDraftAside(chat);
    chat.createdHere.set(true);
  };
  look();
  return chat.historyQuery.subscribe(look);
}
