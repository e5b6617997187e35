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

/** What this device knows of an account's threads before the server's list does. */
type ThreadNews = {
  readonly userId: string | null;
  /** Last messages that the list doesn't show yet. */
  readonly previews: Map<string, ThreadPreview>;
  /** When a reply was seen to end: a list that was asked for before still calls it running. */
  readonly idleSince: Map<string, number>;
  /** When a thread was last read here: a list that was asked for before still counts its messages. */
  readonly readSince: Map<string, number>;
  /** How many reads are under way, and when the newest one began. */
  reading: number;
  askedAt: number;
  /** When the list that is shown was asked for. */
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

/** The list with the last messages that it lacks. */
export function withNewPreviews(threads: ThreadsPage): ThreadsPage {
  const { previews } = newsOfUser();
  if (!previews.size) return threads;
  const { page, caughtUp } = withThreadPreviews(threads, previews);
  for (const id of caughtUp) previews.delete(id);
  return page;
}

/** What has ended or was read since a list was asked for. */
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
    // A read that was given up for a newer one says nothing about the length of the list.
    if (!signal.aborted) noteThreadsReadFailed(limit);
    throw error;
  } finally {
    known.reading -= 1;
  }
}

/** The server has just told which threads there are. */
export const threadsRead = createEvent<[page: ThreadsPage]>();

/** The one way to read the thread list: with what has happened since it was asked for. */
export const threadsQuery = queryOptions({
  queryKey: ['threads'],
  queryFn: ({ signal }) => readThreads(signal),
});

/** Shows a message as the last one of its thread until the list does. An older one changes nothing. */
export function noteThreadPreview(conversationId: string, preview: ThreadPreview) {
  const { previews } = newsOfUser();
  if (replacesPreview(previews.get(conversationId), preview)) previews.set(conversationId, preview);
}

export const noteThreadIdle = (conversationId: string) => {
  newsOfUser().idleSince.set(conversationId, Date.now());
};

/** The server knows that the user has read a thread: its unread mark doesn't come back. */
export function noteThreadRead(queries: QueryClient, conversationId: string) {
  newsOfUser().readSince.set(conversationId, Date.now());
  const page = queries.getQueryData(threadsQuery.queryKey);
  const read = page && withReadThreads(page, (id) => id === conversationId);
  if (read !== page) queries.setQueryData(threadsQuery.queryKey, read);
}

const STALE_MS = 60_000;

/** Nothing shown is younger than a minute, and nothing young is on its way. */
export function threadsAreStale(): boolean {
  const { shownSince, reading, askedAt } = newsOfUser();
  const now = Date.now();
  return now - shownSince > STALE_MS && !(reading && now - askedAt <= STALE_MS);
}
