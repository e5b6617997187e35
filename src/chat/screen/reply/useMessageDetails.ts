/*
 * Loads the details of a saved reply on request and tells whether they are on their way. A request
 * made before the chat is revealed waits for the next change of `revealed`. The loading state is
 * looked up by reply id, so all rows of one reply share it.
 */
import { useCallback, useMemo } from 'react';
import { useDefiniteOffline } from '@/api/connection/reconnects';
import { loadMessageDetails } from '@/chat/history/messageDetails';
import type { OpenChat } from '@/chat/openChat';
import { useChat } from '@/chat/state/ChatContext';
import { stillShown } from '@/chat/state/chatIdentity';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { DetailsHandle } from '@/render/step-list/ToolActivity';

export function useDetailsLoading(replyId: string): boolean {
  const isOffline = useDefiniteOffline();
  // While the device is known to be offline, nothing counts as loading, even if the id is still in
  // the set.
  return useChat().detailsLoading.use((ids) => ids.has(replyId)) && !isOffline;
}

function loadOnceVisible(chat: OpenChat, replyId: string) {
  if (chat.revealed.get()) return void loadMessageDetails(chat, replyId);
  // Taken before the wait, so that the callback can skip the load if the chat is no longer shown.
  const isShown = stillShown(chat);
  const stop = chat.revealed.subscribe(() => {
    stop();
    if (isShown()) void loadMessageDetails(chat, replyId);
  });
}

/** For parts of a saved reply that are loaded only when needed. Null if the reply has none. */
export function useMessageDetails({
  id,
  segmentOf,
  persisted,
  importedHistory,
}: ChatRow): DetailsHandle | null {
  const chat = useChat();
  // A row that is a segment loads under its whole reply: `id` 'b' with `segmentOf` 'a' gives 'a'.
  const replyId = segmentOf ?? id;
  const loading = useDetailsLoading(replyId);
  const request = useCallback(() => loadOnceVisible(chat, replyId), [chat, replyId]);
  const mayHaveDetails = persisted === true && !importedHistory;
  return useMemo(() => (mayHaveDetails ? { loading, request } : null), [mayHaveDetails, loading, request]);
}
