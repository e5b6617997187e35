import type { HistoryMessage } from '@/cache/messages/historyPages';
import type { AccountFeed } from '@/conversations/feed/accountFeed';
import { contentText } from '@/conversations/transcript/contentText';
import {
  insertByAuthoritativeTimestamp,
  reconcileAuthoritativeTimestampOrder,
} from '@/conversations/transcript/transcriptOrder';
import { timestampMillis } from '@/lib/timestamps';

type History = readonly HistoryMessage[];

/** A message of the user as the feed or a running reply tells of it. */
export type ReportedMessage = {
  id: string;
  content: unknown;
  additional_kwargs: Readonly<Record<string, unknown>>;
  timestamp: string;
};

/** Two reports of one message differ in time by less than this. */
const SAME_MESSAGE_MS = 3000;

const timeOf = ({ timestamp }: HistoryMessage) => timestamp;
const isPrompt = (message: HistoryMessage) => message.is_user;
const promptFirst = (a: HistoryMessage, b: HistoryMessage) => a.is_user && !b.is_user;

export const historyKey = (conversationId: string) => ['messages', conversationId];

export const cachedHistory = (feed: AccountFeed, conversationId: string) =>
  feed.queries.getQueryData<History>(historyKey(conversationId));

export const setCachedHistory = (feed: AccountFeed, conversationId: string, history: History) =>
  feed.queries.setQueryData(historyKey(conversationId), history);

export const inHistoryOrder = (history: History): History =>
  reconcileAuthoritativeTimestampOrder(history, timeOf, promptFirst, isPrompt);

export const withPromptInTime = (history: History, message: HistoryMessage): History =>
  insertByAuthoritativeTimestamp(inHistoryOrder(history), message, timeOf, promptFirst);

const collapsed = (content: unknown) => contentText(content).replace(/\s+/g, ' ').trim();

/** Some reports don't name the message: it may be the last one, known under its own id. */
function isLastPrompt(history: History, message: ReportedMessage): boolean {
  if (message.id && !/^(?:snapshot|event)-/.test(message.id)) return false;
  const last = history.findLast(isPrompt);
  const text = collapsed(message.content);
  if (!last || !text || text !== collapsed(last.content)) return false;
  const apart = Math.abs(timestampMillis(last.timestamp) - timestampMillis(message.timestamp));
  return Number.isNaN(apart) ? last === history.at(-1) : apart < SAME_MESSAGE_MS;
}

/** The history with the message in its place, whether or not it was there. */
export function withReportedMessage(unordered: History, message: ReportedMessage): History {
  const history = inHistoryOrder(unordered);
  const isSame = (one: HistoryMessage) => String(one.id) === message.id;
  if (history.some(isSame)) {
    return history.map((one) =>
      isSame(one)
        ? { ...one, additional_kwargs: { ...one.additional_kwargs, ...message.additional_kwargs } }
        : one,
    );
  }
  if (isLastPrompt(history, message)) return history;
  const { id, content, additional_kwargs, timestamp } = message;
  return withPromptInTime(history, { id, is_user: true, content, additional_kwargs, timestamp });
}
