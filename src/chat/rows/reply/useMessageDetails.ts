/*
 * Offers the steps of a saved, not imported reply a handle that loads their details, once the chat
 * is revealed; otherwise it returns null.
 */
import { useCallback, useMemo } from 'react';
import { useChat } from '@/chat/ChatContext';
import { loadMessageDetails } from '@/chat/history/messageDetails';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { DetailsHandle } from '@/render/steps/activity/ToolActivity';

/** For the steps of a saved reply. They ask once somebody looks. */
export function useMessageDetails({
  id,
  segmentOf,
  persisted,
  importedHistory,
}: ChatRow): DetailsHandle | null {
  const chat = useChat();
  // A segment asks for the reply it belongs to, so all segments of one reply share its loading
  // state.
  const replyId = segmentOf ?? id;
  const loading = chat.detailsLoading.use((ids) => ids.has(replyId));
  const revealed = chat.revealed.use();
  const request = useCallback(() => void loadMessageDetails(chat, replyId), [chat, replyId]);
  const isOffered = revealed && persisted === true && !importedHistory;
  // The handle changes only with its contents, not at each render.
  return useMemo(() => (isOffered ? { loading, request } : null), [isOffered, loading, request]);
}
