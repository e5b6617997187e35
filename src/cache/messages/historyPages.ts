import { replaceEqualDeep } from '@tanstack/react-query';
import { textOf } from '@/lib/readers';
import { timestampMillis } from '@/lib/timestamps';
import { seenOf, withSeenDetails } from './seenDetails';
import {
  insertByAuthoritativeTimestamp,
  reconcileAuthoritativeTimestampOrder,
  type TurnAccessors,
} from './transcriptOrder';

export const HISTORY_PAGE_SIZE = 20;
export const MAX_PAGE_SIZE = 100;

export type HistoryMessage = {
  id: string | number;
  /** Identifies a message more reliably than `id`. */
  db_id?: string | number | null;
  is_user: boolean;
  /** Text, content blocks, or a record with `text` or `content`. */
  content: unknown;
  type?: string;
  timestamp?: string | number;
  feedback?: 'up' | 'down' | null;
  tool_results?: unknown;
  metadata?: Readonly<Record<string, unknown>> | null;
  additional_kwargs?: HistoryMessageExtras | null;
  /** Set by this device if messages right before this one are missing, until the server is reached. */
  after_gap?: true;
};

type HistoryMessageExtras = Readonly<Record<string, unknown>> & {
  readonly turn_cost?: unknown;
  readonly thinking_summary?: string;
  readonly thinking_summary_truncated?: boolean;
  readonly thinking_duration?: number;
  readonly steers?: readonly unknown[];
  readonly plan?: readonly unknown[];
  readonly turn_duration?: number;
  readonly interrupted?: string;
  readonly delivery_error?: string;
  readonly error_code?: string;
  readonly imported_history?: boolean;
};

type History = readonly HistoryMessage[];

const identityOf = (message: HistoryMessage) => String(message.db_id ?? message.id ?? '');
const timeOf = (message: HistoryMessage) => message.timestamp;
const isPrompt = (message: HistoryMessage) => message.is_user;
const promptFirst = (a: HistoryMessage, b: HistoryMessage) => a.is_user && !b.is_user;

/**
 * A long reply is saved after messages from a call that was made meanwhile, but belongs below its own
 * question.
 */
const turns: TurnAccessors<HistoryMessage> = {
  idOf: ({ id }) => String(id),
  startOf: ({ metadata, additional_kwargs: extras }) =>
    textOf(metadata?.turn_root_client_message_id ?? extras?.turn_root_client_message_id) || null,
  saved: () => true,
};

export const inHistoryOrder = (messages: History): History =>
  reconcileAuthoritativeTimestampOrder(messages, timeOf, promptFirst, isPrompt, turns);

export const insertPromptByTime = (messages: History, message: HistoryMessage): History =>
  insertByAuthoritativeTimestamp(inHistoryOrder(messages), message, timeOf, promptFirst);

const historyOf = (cached: unknown): History => (Array.isArray(cached) ? cached : []);

/** Leaves out messages whose id is `known`, and duplicates. Messages without an id are always kept. */
function withoutDuplicates(messages: History, knownMessages: ReadonlySet<string>): History {
  const seen = new Set(knownMessages);
  return messages.filter((message) => {
    const identity = identityOf(message);
    if (!identity) return true;
    if (seen.has(identity)) return false;
    seen.add(identity);
    return true;
  });
}

const positiveInteger = (value: number, fallback: number) => Math.max(1, Math.floor(value) || fallback);

/** Replaces invalid numbers. Page 1 holds the newest messages. */
export const historyPage = (page = 1, limit = HISTORY_PAGE_SIZE): { page: number; limit: number } => ({
  page: positiveInteger(page, 1),
  limit: Math.min(MAX_PAGE_SIZE, positiveInteger(limit, HISTORY_PAGE_SIZE)),
});

export function sliceChronologicalPage<T>(
  messages: readonly T[],
  pageNumber: number,
  size: number,
): { values: T[]; hasMore: boolean } {
  const { page, limit } = historyPage(pageNumber, size);
  const end = Math.max(0, messages.length - (page - 1) * limit);
  const start = Math.max(0, end - limit);
  return { values: messages.slice(start, end), hasMore: start > 0 };
}

/** If both lists contain a message, the cached copy stays, because it may be newer. */
export function mergeOlderMessagePage(cachedData: unknown, olderPage: History): History {
  const cached = historyOf(cachedData);
  const added = withoutDuplicates(olderPage, new Set(cached.map(identityOf)));
  return inHistoryOrder(added.length ? [...added, ...cached] : cached);
}

/**
 * The page's copies replace the cached ones, and messages that are missing in the page are removed. Returns
 * the cached list itself if nothing has changed.
 */
export function mergeNewestMessagePage(cachedData: unknown, page: History, hasMore: boolean): History {
  const cached = historyOf(cachedData);
  const newestPage = withCachedDetails(page, cached);
  if (newestPage.length && (hasMore || cached.length === newestPage.length) && endsWith(cached, newestPage)) {
    return cached;
  }
  if (!hasMore) return inHistoryOrder(newestPage);
  const [oldest] = newestPage;
  if (!oldest) return inHistoryOrder(cached);

  const fetched = new Set(newestPage.map(identityOf));
  return inHistoryOrder([...withoutDuplicates(messagesBefore(cached, oldest), fetched), ...newestPage]);
}

function messagesBeforeGap(cached: History): History {
  const index = cached.findIndex((message) => message.after_gap);
  return index < 0 ? cached : cached.slice(0, index);
}

/** Whether messages between the cached ones and the newest page are missing, or a gap in the cache stays. */
export function leavesGap(cached: History, newestPage: History, hasMore: boolean): boolean {
  const [oldest] = newestPage;
  const knownMessages = messagesBeforeGap(cached);
  if (!hasMore || !oldest || knownMessages.some((message) => identityOf(message) === identityOf(oldest)))
    return false;
  return messagesBefore(knownMessages, oldest).length > 0;
}

/** For reading without a network: the next newest page either fills the gap or removes what lies before it. */
export const mergeAcrossGap = (cached: History, [oldest, ...later]: History): History =>
  oldest ? mergeNewestMessagePage(cached, [{ ...oldest, after_gap: true }, ...later], true) : cached;

/**
 * Reuses the cached record of every message that hasn't changed, so that values derived from those records
 * aren't computed again.
 */
export function reuseCachedMessages(cached: unknown, next: unknown): unknown {
  if (!Array.isArray(cached) || !Array.isArray(next) || cached === next) return next;
  const knownMessages = new Map(historyOf(cached).map((message) => [identityOf(message), message]));
  const merged = historyOf(next).map((message) =>
    replaceEqualDeep(knownMessages.get(identityOf(message)), message),
  );
  return merged.length === cached.length && merged.every((message, index) => message === cached[index])
    ? cached
    : merged;
}

const withCachedDetails = (page: History, cached: History): History =>
  page.map((message) =>
    withSeenDetails(message, () => {
      const identity = identityOf(message);
      const copy = identity ? cached.findLast((other) => identityOf(other) === identity) : undefined;
      return copy && seenOf(copy);
    }),
  );

function endsWith(cached: History, page: History): boolean {
  const start = cached.length - page.length;
  const isCached = (message: HistoryMessage, index: number) => {
    const copy = cached[start + index];
    return replaceEqualDeep(copy, message) === copy;
  };
  return start >= 0 && page.every(isCached);
}

function messagesBefore(cached: History, first: HistoryMessage): History {
  const identity = identityOf(first);
  const index = identity ? cached.findIndex((message) => identityOf(message) === identity) : -1;
  if (index >= 0) return cached.slice(0, index);
  const start = timestampMillis(first.timestamp);
  return Number.isNaN(start)
    ? cached
    : cached.filter((message) => timestampMillis(message.timestamp) < start);
}
