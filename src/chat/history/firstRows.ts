import { HISTORY_PAGE_SIZE } from '@/cache/messages/historyPages';
import { queryClient } from '@/cache/queryClient';
import { seedLiveNow } from '@/chat/state/liveReplyState';
import { settleAssistantBubble } from '@/chat/state/replyRows';
import { cachedMessages } from '@/conversations/messages/messagesQuery';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { mergeTranscriptOverlay } from '@/conversations/transcript/transcriptMerge';

/** The rows with which a chat opens, from memory. */
export function firstRows(conversationId: string): readonly ChatRow[] {
  const cached = cachedMessages(queryClient, conversationId) ?? [];
  const saved = cached.slice(-HISTORY_PAGE_SIZE).map(fromHistory);
  const live = liveTranscript.get(conversationId);
  if (!live?.length) return saved;
  const rows = mergeTranscriptOverlay(saved, live);
  const hasRunningReply = seedLiveNow(conversationId);
  return hasRunningReply ? rows : rows.map(settleAssistantBubble);
}
