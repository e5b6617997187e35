import { useChat } from '@/chat/state/ChatContext';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { useIsLive } from '@/chat/state/run';
import { isOfCall } from '@/conversations/transcript/rowRules';
import { displayItems } from './displayItems';

/** A message stands last, and its reply runs, or may be among the messages that are being read. */
export function useWaitingForReply(): boolean {
  const chat = useChat();
  const isLive = useIsLive(chat);
  const isUnanswered = chat.chatRows.use((rows) => {
    const items = displayItems(chat, rows);
    // Nothing is to be seen of a reply that had not begun when the chat was left.
    const last = isLive ? items.at(-1) : items.findLast((row) => !isEmptyReplyPlaceholder(row));
    return last?.role === 'user' && !last.steerWaiting && !isOfCall(last);
  });
  const wasTried = chat.historyTried.use();
  const isReading = chat.historyQuery.use(({ isFetching }) => isFetching);
  return isUnanswered && (isLive || (!wasTried && isReading));
}
