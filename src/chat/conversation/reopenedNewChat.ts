import { setNewDraftAside } from '@/chat/draft/keepDraft';
import type { OpenChat } from '@/chat/openChat';
import { hasRows } from '@/chat/transcript/useHasRows';

/**
 * A page that is loaded anew comes back to the new chat that somebody was writing in. While nothing was said there, it
 * stays one: what stands in its composer goes on in the next.
 */
export function goOnAsNewChat(chat: OpenChat): (() => void) | undefined {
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
