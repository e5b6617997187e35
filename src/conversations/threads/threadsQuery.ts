import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { createEvent } from '@/lib/event';
import { threadsTitleMark, withSeenTitles } from './conversationTitles';
import {
  replacesPreview,
  type ThreadPreview,
  withIdleThreads,
  withReadThreads,
  withThreadPreviews,
} from './threadPreviews';
import type { ThreadsPage } from './threadRecords';
import { noteThreadsRead, noteThreadsReadFailed, threadsWindowLimit } from './threadsWindow';

/** Changes that the server's list doesn't contain yet. */
type ThreadNews = {
  readonly userId: string | null;
  readonly previews: Map<string, ThreadPreview>;
  /** When replies ended, by conversation: a list requested earlier still marks them as running. */
  readonly idleSince: Map<string, number>;
  /**
   * When threads were last read here, by conversation: a list requested earlier still counts their messages
   * as unread.
   */
  readonly readSince: Map<string, number>;
  /** How many reads are running, and when the newest one started. */
  reading: number;
  askedAt: number;
  shownSince: number;
};

const noNews = (userId: string | null): ThreadNews => ({
  userId,
  previews: new Map(),
  idleSince: new Map(),
  readSince: new Map(),
  reading: 0,
  askedAt: 0,
  shownSince: 0,
});

let news = noNews(null);

function newsOfUser(): ThreadNews {
  const userId = session.getUserId();
  if (news.userId !== userId) news = noNews(userId);
  return news;
}

export function withNewPreviews(threads: ThreadsPage): ThreadsPage {
  const { previews } = newsOfUser();
  if (!previews.size) return threads;
  const { page, caughtUp } = withThreadPreviews(threads, previews);
  for (const id of caughtUp) previews.delete(id);
  return page;
}

function withLaterNews(page: ThreadsPage, askedAt: number): ThreadsPage {
  const { idleSince, readSince } = newsOfUser();
  for (const known of [idleSince, readSince]) {
    for (const [id, since] of known) if (since <= askedAt) known.delete(id);
  }
  return withReadThreads(
    withIdleThreads(page, (id) => idleSince.has(id)),
    (id) => readSince.has(id),
  );
}

async function readThreads(signal: AbortSignal): Promise<ThreadsPage> {
  const known = newsOfUser();
  const limit = threadsWindowLimit();
  const titleMark = threadsTitleMark();
  const askedAt = Date.now();
  known.askedAt = askedAt;
  known.reading += 1;
  try {
    const page = await api.getThreads(limit, { signal, ownerId: known.userId });
    noteThreadsRead(limit, page.limit);
    known.shownSince = askedAt;
    threadsRead.emit(page);
    return withLaterNews(withNewPreviews(withSeenTitles(page, titleMark)), askedAt);
  } catch (error) {
    // A request that was cancelled for a newer one hasn't failed.
    if (!signal.aborted) noteThreadsReadFailed(limit);
    throw error;
  } finally {
    known.reading -= 1;
  }
}

export const threadsRead = createEvent<[page: ThreadsPage]>();

export const threadsQuery = queryOptions({
  queryKey: ['threads'],
  queryFn: ({ signal }) => readThreads(signal),
});

export function noteThreadPreview(conversationId: string, preview: ThreadPreview) {
  const { previews } = newsOfUser();
  if (replacesPreview(previews.get(conversationId), preview)) previews.set(conversationId, preview);
}

export const noteThreadIdle = (conversationId: string) => {
  newsOfUser().idleSince.set(conversationId, Date.now());
};

export function noteThreadRead(queries: QueryClient, conversationId: string) {
  newsOfUser().readSince.set(conversationId, Date.now());
  const page = queries.getQueryData(threadsQuery.queryKey);
  const read = page && withReadThreads(page, (id) => id === conversationId);
  if (read !== page) queries.setQueryData(threadsQuery.queryKey, read);
}

const STALE_MS = 60_000;

export function threadsAreStale(): boolean {
  const { shownSince, reading, askedAt } = newsOfUser();
  const now = Date.now();
  return now - shownSince > STALE_MS && !(reading && now - askedAt <= STALE_MS);
}
