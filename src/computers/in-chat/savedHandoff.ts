import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { api } from '@/api/api';
import { inHistoryOrder } from '@/cache/messages/historyPages';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { timestampMillis } from '@/lib/timestamps';
import { localHandoffOf } from './handoffMessages';
import { showLocalHandoff, useHandoffChatOpen } from './handoffStore';

const LAST_MESSAGES = 10;

/** Not a request to continue a reply, nor a notice of the app. */
const isMessage = ({ role, metadata }: ChatRow) =>
  role === 'user' ? !metadata?.continue_reply : !metadata?.notice;

async function readLastHandoff(conversationId: string) {
  const { messages } = await api.getMessagesPage(conversationId, 1, LAST_MESSAGES);
  const last = inHistoryOrder(messages).map(fromHistory).findLast(isMessage);
  const mayHaveHandoff = last?.role === 'assistant' && !last.errored;
  return {
    handoff: mayHaveHandoff ? localHandoffOf(last.tools ?? []) : null,
    at: timestampMillis(last?.at) || 0,
  };
}

/** While the chat isn't open, for example after a reload, reads the hand-off from the chat's saved messages. */
export function useSavedHandoff(conversationId: string, isAiRunning: boolean) {
  const isChatOpen = useHandoffChatOpen(conversationId);
  const { data } = useQuery({
    // Read again when a reply begins or ends.
    queryKey: ['computer-handoff', conversationId, isAiRunning],
    queryFn: () => readLastHandoff(conversationId),
    enabled: conversationId !== '' && !isChatOpen,
    staleTime: 0,
  });
  useEffect(() => {
    // Uses the time of the message, so that newer live tool steps take precedence.
    if (data && !isChatOpen) showLocalHandoff(conversationId, data.handoff, data.at);
  }, [conversationId, data, isChatOpen]);
}
