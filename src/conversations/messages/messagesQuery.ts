import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import {
  HISTORY_PAGE_SIZE,
  type HistoryMessage,
  inHistoryOrder,
  LARGEST_PAGE,
  leavesGap,
  mergeNewestMessagePage,
  withPromptInTime,
} from '@/cache/messages/historyPages';
import { type SeenReply, withSeenDetails } from '@/cache/messages/seenDetails';
import { activityOf } from '../activity/activityStore';
import { isLocalInFlightSend } from '../activity/localSends';
import { fromHistory } from '../transcript/historyRows';
import { liveTranscript } from '../transcript/recentChatCaches';
import { turnRootOf } from '../transcript/rowRules';
import { reportedMessage, withReportedMessage } from './reportedMessages';

type History = readonly HistoryMessage[];

export const messagesKey = (conversationId: string) => ['messages', conversationId] as const;

export const cachedMessages = (queries: QueryClient, conversationId: string) =>
  queries.getQueryData<History>(messagesKey(conversationId));

export const setCachedMessages = (queries: QueryClient, conversationId: string, messages: History) => {
  queries.setQueryData<History>(messagesKey(conversationId), messages);
};

export type NewestMessages = {
  /** Those that were held, with the newest page in its place and no gap between them. */
  messages: History;
  /** The server has still older ones. */
  hasMore: boolean;
  /** A later question was answered first: the messages are those that were held. */
  isLate: boolean;
};

let reads = 0;
/** The newest read of each conversation that was answered. */
const answered = new Map<string, number>();

/** Asks for the newest messages. After a long absence a larger page follows, or what came before it is let go. */
export async function readNewestMessages(
  queries: QueryClient,
  conversationId: string,
): Promise<NewestMessages> {
  reads += 1;
  const read = reads;
  const held = () => cachedMessages(queries, conversationId) ?? [];
  let { messages, hasMore } = await api.getMessagesPage(conversationId, 1, HISTORY_PAGE_SIZE);
  if (leavesGap(held(), messages, hasMore)) {
    ({ messages, hasMore } = await api.getMessagesPage(conversationId, 1, LARGEST_PAGE));
  }
  const isLate = read < (answered.get(conversationId) ?? 0);
  if (!isLate) answered.set(conversationId, read);
  if (isLate && held().length) return { messages: held(), hasMore, isLate };
  const before = leavesGap(held(), messages, hasMore) ? [] : held();
  const page = messages.map((message) =>
    withSeenDetails(message, () => seenOnScreen(conversationId, message)),
  );
  return { messages: mergeNewestMessagePage(before, page, hasMore), hasMore, isLate };
}

/** Finds a reply among the rows that the chat showed last: who saw it being written knows it in full. */
function seenOnScreen(conversationId: string, message: HistoryMessage): SeenReply | undefined {
  const saved = fromHistory(message);
  const root = turnRootOf(saved);
  const row = liveTranscript
    .get(conversationId)
    ?.findLast(
      (one) => one.role === 'assistant' && (one.id === saved.id || (root && turnRootOf(one) === root)),
    );
  return row && { steps: row.tools, thoughts: row.thinkingTruncated ? undefined : row.thinking };
}

/** The newest message that the running reply is known to have. */
function runningPrompt(conversationId: string) {
  const { phase, lastUserMessage, rootUserMessageId } = activityOf(conversationId) ?? {};
  if (phase === 'idle' || isLocalInFlightSend(conversationId)) return undefined;
  // A further one may have been on its way when the app ended.
  return phase === 'offline' && lastUserMessage?.id !== rootUserMessageId ? undefined : lastUserMessage;
}

/**
 * While a reply runs, the message that it answers stays in view even if the answer was written before it. One that is
 * on its way from here is none of the saved ones yet: its chat shows it, and the outbox keeps it.
 */
export function withRunningPrompt(queries: QueryClient, conversationId: string, messages: History): History {
  const prompt = runningPrompt(conversationId);
  const isPrompt = (one: HistoryMessage) => String(one.id) === prompt?.id;
  if (!prompt || messages.some(isPrompt)) return inHistoryOrder(messages);
  const known = cachedMessages(queries, conversationId)?.find(isPrompt);
  return known
    ? withPromptInTime(messages, known)
    : withReportedMessage(messages, reportedMessage(prompt, ''));
}

/**
 * The saved messages of a conversation, oldest first, as far as this device holds them. `onNewest` hears of each
 * answer before it is shown; when it throws, the answer is dropped.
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
