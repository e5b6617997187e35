import { useChat } from '@/chat/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { displayItems } from './displayItems';

const isUnanswered = (last: ChatRow | undefined) => last?.role === 'user' && !last.steerWaiting;

/** A message stands last, and its reply runs, or may be among the messages that are being read. */
export function useWaitingForReply(): boolean {
  const chat = useChat();
  const isUnansweredNow = chat.chatRows.use((rows) => isUnanswered(displayItems(chat, rows).at(-1)));
  const isLive = chat.liveReply.use((live) => live);
  const wasTried = chat.historyTried.use((tried) => tried);
  const isReading = chat.historyQuery.use(({ isFetching }) => isFetching);
  return isUnansweredNow && (isLive || (!wasTried && isReading));
}
