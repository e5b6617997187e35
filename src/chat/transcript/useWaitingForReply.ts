import { useChat } from '@/chat/state/ChatContext';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { useIsLive } from '@/chat/state/run';
import { isCallMessage } from '@/conversations/transcript/rowRules';
import { displayItems } from './displayItems';

/** Whether the last message has no reply yet, so that the transcript shows one as coming. */
export function useWaitingForReply(): boolean {
  const chat = useChat();
  const isLive = useIsLive(chat);
  const isUnanswered = chat.chatRows.use((rows) => {
    const items = displayItems(chat, rows);
    // An empty reply that was left over from the last visit doesn't count.
    const last = isLive ? items.at(-1) : items.findLast((row) => !isEmptyReplyPlaceholder(row));
    return last?.role === 'user' && !last.steerWaiting && !isCallMessage(last);
  });
  const isHistoryTried = chat.historyTried.use();
  const isReading = chat.historyQuery.use(({ isFetching }) => isFetching);
  // Until the saved messages have been read, the reply may be among them.
  const mayBeSaved = !isHistoryTried && isReading;
  return isUnanswered && (isLive || mayBeSaved);
}
