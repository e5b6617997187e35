import { api } from '@/api/api';
import { repeatEdits } from '@/cache/optimistic';
import { type AccountFeed, perFeed } from '@/conversations/feed/accountFeed';
import { replacesPreview, type ThreadPreview, withIdleThreads, withThreadPreviews } from './threadPreviews';
import type { ThreadsPage } from './threadRecords';

const BURST_MS = 80;
const STALE_MS = 60_000;
const KEY = ['threads'];

type Reading = Promise<ThreadsPage | null>;

const stateOf = perFeed(() => ({
  reading: null as Reading | null,
  /** Start of the newest read, and of the newest one whose answer is shown. */
  startedAt: 0,
  appliedAt: 0,
  /** Last messages that the server's list doesn't show yet. */
  previews: new Map<string, ThreadPreview>(),
  /** When a reply was seen to end: a list asked for before still calls it running. */
  idleSince: new Map<string, number>(),
}));

export const cachedThreads = (feed: AccountFeed) => feed.queries.getQueryData<ThreadsPage>(KEY);

export function editCachedThreads(feed: AccountFeed, edit: (page: ThreadsPage) => ThreadsPage) {
  const page = cachedThreads(feed);
  const next = page && edit(page);
  if (next !== page) feed.queries.setQueryData(KEY, next);
}

function withPreviews(feed: AccountFeed, threads: ThreadsPage): ThreadsPage {
  const { previews } = stateOf(feed);
  if (!previews.size) return threads;
  const { page, caughtUp } = withThreadPreviews(threads, previews);
  for (const id of caughtUp) previews.delete(id);
  return page;
}

function withoutEndedReplies(feed: AccountFeed, page: ThreadsPage, askedAt: number): ThreadsPage {
  const { idleSince } = stateOf(feed);
  for (const [id, since] of idleSince) if (since <= askedAt) idleSince.delete(id);
  return withIdleThreads(page, (id) => idleSince.has(id));
}

async function readThreads(feed: AccountFeed): Reading {
  const state = stateOf(feed);
  const askedAt = Date.now();
  state.startedAt = askedAt;
  try {
    const answer = await api.getThreads();
    if (!feed.isAlive()) return null;
    state.appliedAt = askedAt;
    const page = withoutEndedReplies(feed, withPreviews(feed, answer), askedAt);
    feed.queries.setQueryData(KEY, page);
    repeatEdits(feed.queries, KEY, askedAt);
    return cachedThreads(feed) ?? page;
  } catch {
    return null;
  }
}

function startRead(feed: AccountFeed): Reading {
  const state = stateOf(feed);
  const reading = readThreads(feed).finally(() => {
    state.reading = null;
  });
  state.reading = reading;
  return reading;
}

/** Reads the thread list. Who asks during a read gets its answer, or with `force` that of one more read. */
export async function refreshThreads(feed: AccountFeed, force = false): Reading {
  const { reading } = stateOf(feed);
  if (!reading) return startRead(feed);
  if (!force) return reading;
  await reading;
  if (!feed.isAlive()) return null;
  return stateOf(feed).reading ?? startRead(feed);
}

export const scheduleThreadRefresh = (feed: AccountFeed) =>
  feed.timers.start('threads', BURST_MS, () => refreshThreads(feed, true));

/** Nothing shown is younger than a minute, and nothing young is on its way. */
export function threadsAreStale(feed: AccountFeed): boolean {
  const { appliedAt, startedAt, reading } = stateOf(feed);
  const now = Date.now();
  return now - appliedAt > STALE_MS && !(reading && now - startedAt <= STALE_MS);
}

/** Shows a message as the last one of its thread, until the server's list does. */
export function patchThreadPreview(
  feed: AccountFeed,
  conversationId: string,
  content: unknown,
  at = new Date().toISOString(),
) {
  const { previews } = stateOf(feed);
  const preview = { content, at };
  if (replacesPreview(previews.get(conversationId), preview)) previews.set(conversationId, preview);
  editCachedThreads(feed, (page) => withPreviews(feed, page));
}

export function markThreadIdle(feed: AccountFeed, conversationId: string) {
  stateOf(feed).idleSince.set(conversationId, Date.now());
  editCachedThreads(feed, (page) => withIdleThreads(page, (id) => id === conversationId));
}
