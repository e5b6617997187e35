import { useCallback, useMemo } from 'react';
import { useDefiniteOffline } from '@/api/connection/reconnects';
import { loadMessageDetails } from '@/chat/history/messageDetails';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { DetailsHandle } from '@/render/step-list/ToolActivity';

/** Whether what was left out of a reply is being fetched, as far as that is possible now. */
export function useDetailsLoading(replyId: string): boolean {
  const isOffline = useDefiniteOffline();
  return useChat().detailsLoading.use((ids) => ids.has(replyId)) && !isOffline;
}

/** For the steps of a saved reply. They ask once somebody looks. */
export function useMessageDetails({
  id,
  segmentOf,
  persisted,
  importedHistory,
}: ChatRow): DetailsHandle | null {
  const chat = useChat();
  const replyId = segmentOf ?? id;
  const loading = useDetailsLoading(replyId);
  const revealed = chat.revealed.use();
  const request = useCallback(() => void loadMessageDetails(chat, replyId), [chat, replyId]);
  const isOffered = revealed && persisted === true && !importedHistory;
  return useMemo(() => (isOffered ? { loading, request } : null), [isOffered, loading, request]);
}
