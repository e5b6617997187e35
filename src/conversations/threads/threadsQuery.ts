import { type QueryClient, type QueryFunctionContext, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { createEvent } from '@/lib/event';
import { isLocalInFlightSend } from '../activity/localSends';
import { threadsTitleMark, withSeenTitles } from './conversationTitles';
import { threadIn } from './threadIn';
import {
  replacesPreview,
  type ThreadPreview,
  withIdleThreads,
  withReadThreads,
  withThreadPreviews,
} from './threadPreviews';
import type { ThreadsPage } from './threadRecords';
import { noteThreadsRead, noteThreadsReadFailed, threadsWindowLimit } from './threadsWindow';
import { withNewThreads } from './withNewThreads';

/** Changes that this device knows, but that the server's list may not contain yet. */
type LocalChanges = {
  readonly userId: string | null;
  readonly previews: Map<string, ThreadPreview>;
  /** When replies ended, by conversation: a list requested earlier still marks them as running. */
  readonly idleSince: Map<string, number>;
  /**
   * When threads were last read here, by conversation: a list requested earlier still counts their messages
   * as unread.
   */
  readonly readSince: Map<string, number>;
  /**
   * When chats got a message from here, by conversation: a list requested earlier may not contain a new chat.
   */
  readonly writtenSince: Map<string, number>;
  /** How many requests for the list are running, and when the newest one was sent. */
  runningRequests: number;
  requestedAt: number;
  /** When the list that is shown was requested. */
  listRequestedAt: number;
};

const noChanges = (userId: string | null): LocalChanges => ({
  userId,
  previews: new Map(),
  idleSince: new Map(),
  readSince: new Map(),
  writtenSince: new Map(),
  runningRequests: 0,
  requestedAt: 0,
  listRequestedAt: 0,
});

let localChanges = noChanges(null);

function changesOfUser(): LocalChanges {
  const userId = session.getUserId();
  if (localChanges.userId !== userId) localChanges = noChanges(userId);
  return localChanges;
}

export function withNewPreviews(threads: ThreadsPage): ThreadsPage {
  const { previews } = changesOfUser();
  if (!previews.size) return threads;
  const { page, outdatedIds } = withThreadPreviews(threads, previews);
  for (const id of outdatedIds) previews.delete(id);
  return page;
}

/** Applies the changes that were made after the list was requested. `shown` is the list on screen. */
function withLaterChanges(
  page: ThreadsPage,
  requestedAt: number,
  shown: ThreadsPage | undefined,
): ThreadsPage {
  const { idleSince, readSince, writtenSince } = changesOfUser();
  for (const times of [idleSince, readSince, writtenSince]) {
    for (const [id, since] of times) if (since <= requestedAt) times.delete(id);
  }
  const missing = [...writtenSince.keys()].flatMap((id) =>
    threadIn(page, id) ? [] : (threadIn(shown, id) ?? []),
  );
  return withReadThreads(
    withIdleThreads(withNewThreads(page, missing), (id) => idleSince.has(id)),
    (id) => readSince.has(id),
  );
}

async function loadThreads({ signal, client }: QueryFunctionContext): Promise<ThreadsPage> {
  const changes = changesOfUser();
  const limit = threadsWindowLimit();
  const titleMark = threadsTitleMark();
  const requestedAt = Date.now();
  changes.requestedAt = requestedAt;
  // The server lists a new chat only once it has the first message.
  for (const id of changes.writtenSince.keys()) {
    if (isLocalInFlightSend(id)) changes.writtenSince.set(id, requestedAt + 1);
  }
  changes.runningRequests += 1;
  try {
    const page = await api.getThreads(limit, { signal, ownerId: changes.userId });
    noteThreadsRead(limit, page.limit);
    changes.listRequestedAt = requestedAt;
    threadsLoaded.emit(page);
    const shown = client.getQueryData(threadsQuery.queryKey);
    return withLaterChanges(withNewPreviews(withSeenTitles(page, titleMark)), requestedAt, shown);
  } catch (error) {
    // A request that was cancelled for a newer one hasn't failed.
    if (!signal.aborted) noteThreadsReadFailed(limit);
    throw error;
  } finally {
    changes.runningRequests -= 1;
  }
}

export const threadsLoaded = createEvent<[page: ThreadsPage]>();

export const threadsQuery = queryOptions({
  queryKey: ['threads'],
  queryFn: loadThreads,
});

export function noteThreadPreview(conversationId: string, preview: ThreadPreview) {
  const { previews } = changesOfUser();
  if (replacesPreview(previews.get(conversationId), preview)) previews.set(conversationId, preview);
}

export const noteThreadWritten = (conversationId: string) => {
  changesOfUser().writtenSince.set(conversationId, Date.now());
};

export const noteThreadIdle = (conversationId: string) => {
  changesOfUser().idleSince.set(conversationId, Date.now());
};

/** The user has read a thread. `noteThreadsRead` is about something else: the list was loaded. */
export function noteThreadRead(queries: QueryClient, conversationId: string) {
  changesOfUser().readSince.set(conversationId, Date.now());
  const page = queries.getQueryData(threadsQuery.queryKey);
  const read = page && withReadThreads(page, (id) => id === conversationId);
  if (read !== page) queries.setQueryData(threadsQuery.queryKey, read);
}

/** False while the list is still the one that the device has stored. */
export const threadsWereLoaded = () => changesOfUser().listRequestedAt > 0;

const STALE_MS = 60_000;

export function threadsAreStale(): boolean {
  const { listRequestedAt, runningRequests, requestedAt } = changesOfUser();
  const now = Date.now();
  return now - listRequestedAt > STALE_MS && !(runningRequests && now - requestedAt <= STALE_MS);
}
