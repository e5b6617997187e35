import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { isForgottenChat } from '@/cache/forgottenChats';
import {
  HISTORY_PAGE_SIZE,
  type HistoryMessage,
  inHistoryOrder,
  insertPromptByTime,
  leavesGap,
  MAX_PAGE_SIZE,
  mergeNewestMessagePage,
} from '@/cache/messages/historyPages';
import { type SeenReply, withSeenDetails } from '@/cache/messages/seenDetails';
import { activityOf } from '../activity/activityStore';
import { isLocalInFlightSend } from '../activity/localSends';
import type { ChatRow } from '../transcript/chatRow';
import { fromHistory } from '../transcript/historyRows';
import { liveTranscript } from '../transcript/recentChatCaches';
import { turnRootOf } from '../transcript/rowRules';
import { reportedMessage, withReportedMessage } from './reportedMessages';

type History = readonly HistoryMessage[];

export const messagesKey = (conversationId: string) => ['messages', conversationId] as const;

export const cachedMessages = (queries: QueryClient, conversationId: string) =>
  queries.getQueryData<History>(messagesKey(conversationId));

export const setCachedMessages = (queries: QueryClient, conversationId: string, messages: History) => {
  if (!isForgottenChat(conversationId)) queries.setQueryData<History>(messagesKey(conversationId), messages);
};

export type NewestMessages = {
  /** The cached messages merged with the newest page, without gaps. */
  messages: History;
  hasMore: boolean;
  /** Whether a later request was answered first. `messages` are then the cached ones. */
  isLate: boolean;
};

let startedReads = 0;
/** The number of the latest answered request, by conversation. */
const lastAnsweredRead = new Map<string, number>();

/** If more messages are new than fit on one page, reads a larger page, or drops older cached messages. */
export async function readNewestMessages(
  queries: QueryClient,
  conversationId: string,
): Promise<NewestMessages> {
  startedReads += 1;
  const readNumber = startedReads;
  const cached = () => cachedMessages(queries, conversationId) ?? [];
  let { messages, hasMore } = await api.getMessagesPage(conversationId, 1, HISTORY_PAGE_SIZE);
  if (leavesGap(cached(), messages, hasMore)) {
    ({ messages, hasMore } = await api.getMessagesPage(conversationId, 1, MAX_PAGE_SIZE));
  }
  const isLate = readNumber < (lastAnsweredRead.get(conversationId) ?? 0);
  if (!isLate) lastAnsweredRead.set(conversationId, readNumber);
  if (isLate && cached().length) return { messages: cached(), hasMore, isLate };
  const before = leavesGap(cached(), messages, hasMore) ? [] : cached();
  const page = messages.map((message) =>
    withSeenDetails(message, () => detailsOnScreen(conversationId, message)),
  );
  return { messages: mergeNewestMessagePage(before, page, hasMore), hasMore, isLate };
}

/** Looks for a reply in the rows of the last visit, where a streamed reply has all its details. */
function detailsOnScreen(conversationId: string, message: HistoryMessage): SeenReply | undefined {
  const saved = fromHistory(message);
  const root = turnRootOf(saved);
  const isSameReply = (row: ChatRow) =>
    row.role === 'assistant' && (row.id === saved.id || (root && turnRootOf(row) === root));
  const row = liveTranscript.get(conversationId)?.findLast(isSameReply);
  return row && { steps: row.tools, thoughts: row.thinkingTruncated ? undefined : row.thinking };
}

/** The message that a running reply answers. */
function runningPrompt(conversationId: string) {
  const { phase, lastUserMessage, rootUserMessageId } = activityOf(conversationId) ?? {};
  if (phase === 'idle' || isLocalInFlightSend(conversationId)) return undefined;
  // After a restart, a further message may not have been sent yet.
  return phase === 'offline' && lastUserMessage?.id !== rootUserMessageId ? undefined : lastUserMessage;
}

/**
 * Adds the running reply's question, which may be older than the loaded messages. A message that is still
 * being sent is left to its chat and the outbox.
 */
export function withRunningPrompt(queries: QueryClient, conversationId: string, messages: History): History {
  const prompt = runningPrompt(conversationId);
  const isPrompt = (row: HistoryMessage) => String(row.id) === prompt?.id;
  if (!prompt || messages.some(isPrompt)) return inHistoryOrder(messages);
  const cachedPrompt = cachedMessages(queries, conversationId)?.find(isPrompt);
  return cachedPrompt
    ? insertPromptByTime(messages, cachedPrompt)
    : withReportedMessage(messages, reportedMessage(prompt, ''));
}

/**
 * The oldest message comes first. `onNewest` gets each response before it is shown, and can throw to discard
 * it.
 */
export const messagesQuery = (conversationId: string, onNewest?: (newest: NewestMessages) => void) =>
  queryOptions({
    queryKey: messagesKey(conversationId),
    queryFn: async ({ client }): Promise<History> => {
      const newest = await readNewestMessages(client, conversationId);
      onNewest?.(newest);
      return withRunningPrompt(client, conversationId, newest.messages);
    },
  });
