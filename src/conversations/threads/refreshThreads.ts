import { onlineManager } from '@tanstack/react-query';
import type { AccountFeed } from '../feed/accountFeed';
import { withIdleThreads } from './threadPreviews';
import type { ThreadsPage } from './threadRecords';
import { noteThreadIdle, noteThreadPreview, threadsQuery, withNewPreviews } from './threadsQuery';

const DEBOUNCE_MS = 80;

export const cachedThreads = ({ queries }: AccountFeed) => queries.getQueryData(threadsQuery.queryKey);

export function editCachedThreads(feed: AccountFeed, edit: (page: ThreadsPage) => ThreadsPage) {
  const page = cachedThreads(feed);
  const next = page && edit(page);
  if (next !== page) feed.queries.setQueryData(threadsQuery.queryKey, next);
}

const isReading = ({ queries }: AccountFeed) => queries.isFetching({ queryKey: threadsQuery.queryKey }) > 0;

async function read(feed: AccountFeed): Promise<ThreadsPage | null> {
  if (!onlineManager.isOnline()) {
    // Offline, callers would wait for the network. Marked as stale, the list is read when the network is
    // back.
    await feed.queries.invalidateQueries({ queryKey: threadsQuery.queryKey, refetchType: 'none' });
    return null;
  }
  try {
    const page = await feed.queries.fetchQuery({ ...threadsQuery, staleTime: 0, retry: false });
    return feed.isAlive() ? page : null;
  } catch {
    return null;
  }
}

/** Callers share a read that is already running. With `force`, they share one further read after it. */
export async function refreshThreads(feed: AccountFeed, { force = false } = {}): Promise<ThreadsPage | null> {
  if (force && isReading(feed)) await read(feed);
  return feed.isAlive() ? read(feed) : null;
}

export const scheduleThreadRefresh = (feed: AccountFeed) =>
  feed.timers.after('threads', DEBOUNCE_MS, () => refreshThreads(feed, { force: true }));

export function patchThreadPreview(
  feed: AccountFeed,
  conversationId: string,
  content: unknown,
  at = new Date().toISOString(),
) {
  noteThreadPreview(conversationId, { content, at });
  editCachedThreads(feed, withNewPreviews);
}

export function markThreadIdle(feed: AccountFeed, conversationId: string) {
  noteThreadIdle(conversationId);
  editCachedThreads(feed, (page) => withIdleThreads(page, (id) => id === conversationId));
}
