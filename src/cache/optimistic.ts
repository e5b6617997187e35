import { matchQuery, type Query, type QueryClient, type QueryKey } from '@tanstack/react-query';
import { session } from '@/api/session/session';

/** Changes the cached data of all queries whose key begins with `key`, or only of `key` itself if `exact`. */
export type CacheEdit = {
  key: QueryKey;
  exact?: boolean;
  update(data: unknown, queryKey: QueryKey): unknown;
  /** Removes this change from the current data. If undefined, the data from before the change are restored. */
  undo?(data: unknown, queryKey: QueryKey): unknown;
};

/** Edits that belong to one request. */
type Change = {
  client: QueryClient;
  userId: string | null;
  edits: readonly CacheEdit[];
  /** For each changed query, the data as they were before this change. */
  before: Map<string, { key: QueryKey; data: unknown; edits: readonly CacheEdit[] }>;
  /** When the server accepted the change; Infinity until then. */
  endedAt: number;
};

/** Longer than any request takes. */
const FORGOTTEN_AFTER_MS = 60_000;
/** Changes whose request is running or has just ended, oldest first. */
const recentChanges = new Set<Change>();

const applyEdits = (edits: readonly CacheEdit[], key: QueryKey, data: unknown) =>
  edits.reduce((result, { update }) => update(result, key), data);

/** Changes of one account must not appear in the data of the next one. */
const isOfCurrentUser = ({ userId }: Change) => session.getUserId() === userId;

function applyChange(change: Change, query: Query) {
  if (!isOfCurrentUser(change)) return;
  const { queryKey, queryHash, state } = query;
  const { data } = state;
  const edits = change.edits.filter(({ key, exact }) => matchQuery({ queryKey: key, exact }, query));
  if (!edits.length || data === undefined) return;
  change.before.set(queryHash, { key: queryKey, data, edits });
  change.client.setQueryData(queryKey, applyEdits(edits, queryKey, data));
}

/** Undoes a refused change and keeps later ones. */
function undoChange(change: Change) {
  const all = [...recentChanges];
  const later = all.slice(all.indexOf(change) + 1).filter(({ client }) => client === change.client);
  for (const [hash, { key, data, edits }] of change.before) {
    const undone = (current: unknown) => edits.reduceRight((value, { undo }) => undo?.(value, key), current);
    const hasUndo = edits.every(({ undo }) => undo);
    change.client.setQueryData(key, hasUndo ? undone : reapplyChanges(later, hash, data));
  }
}

/**
 * Returns the data from before a refused change with the later changes. Their `before` is updated, so that
 * undoing them doesn't bring the refused change back.
 */
function reapplyChanges(later: readonly Change[], hash: string, data: unknown): unknown {
  let result = data;
  for (const { before } of later) {
    const entry = before.get(hash);
    if (!entry) continue;
    before.set(hash, { ...entry, data: result });
    result = applyEdits(entry.edits, entry.key, result);
  }
  return result;
}

function forgetOldChanges() {
  for (const change of recentChanges) {
    if (change.endedAt < Date.now() - FORGOTTEN_AFTER_MS) recentChanges.delete(change);
  }
}

type RunningReads = ReadonlyMap<Query, Promise<unknown> | undefined>;

const runningReads = (client: QueryClient): RunningReads =>
  new Map(
    client
      .getQueryCache()
      .getAll()
      .map((query) => [query, query.promise]),
  );

/**
 * Data that was requested before the change reached the server doesn't contain the change, so it is applied
 * again. `reads` limits this to queries that were already running.
 */
const reapplyAfterReads = (change: Change, reads?: RunningReads) =>
  change.client.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated' || event.action.type !== 'success' || event.action.manual) return;
    if (!reads || reads.has(event.query)) applyChange(change, event.query);
  });

/** Requests that were running when the change ended may still return old data. */
async function reapplyAfterLateReads(change: Change, reads: RunningReads) {
  const late = new Map([...reads].filter(([query, read]) => read && query.promise === read));
  if (!late.size) return;
  const stop = reapplyAfterReads(change, late);
  await Promise.allSettled(late.values());
  stop();
}

/** Shows a change at once and sends it to the server. If the server refuses, the change is undone. */
export async function optimistic<T>(
  client: QueryClient,
  edits: readonly CacheEdit[],
  request: () => Promise<T>,
  invalidate: readonly QueryKey[] = edits.map((edit) => edit.key),
): Promise<T> {
  const cancelledQueries = client.getQueryCache().findAll({
    fetchStatus: 'fetching',
    // A first load isn't cancelled, because the page would stay empty.
    predicate: (query) =>
      query.state.data !== undefined &&
      edits.some(({ key, exact }) => matchQuery({ queryKey: key, exact }, query)),
  });
  await Promise.all(cancelledQueries.map((query) => query.cancel({ revert: true })));
  try {
    return await showWhile(client, edits, request, invalidate);
  } finally {
    client
      .refetchQueries(
        { type: 'active', predicate: (query) => cancelledQueries.includes(query) },
        { cancelRefetch: false },
      )
      .catch(() => {});
  }
}

/** Like `optimistic`, but doesn't load the changed lists again: for small changes of long lists. */
export const optimisticWithoutReload = <T>(
  client: QueryClient,
  edits: readonly CacheEdit[],
  request: () => Promise<T>,
): Promise<T> => showWhile(client, edits, request, []);

/** Shows the edits, sends the request, and undoes the edits if it fails. */
async function showWhile<T>(
  client: QueryClient,
  edits: readonly CacheEdit[],
  request: () => Promise<T>,
  invalidate: readonly QueryKey[],
): Promise<T> {
  const userId = session.getUserId();
  const change: Change = { client, userId, edits, before: new Map(), endedAt: Number.POSITIVE_INFINITY };
  forgetOldChanges();
  recentChanges.add(change);
  for (const query of client.getQueryCache().getAll()) applyChange(change, query);
  const stopRepeating = reapplyAfterReads(change);
  try {
    const answer = await request();
    change.endedAt = Date.now();
    return answer;
  } catch (error) {
    if (isOfCurrentUser(change)) undoChange(change);
    recentChanges.delete(change);
    throw error;
  } finally {
    stopRepeating();
    const reads = runningReads(client);
    for (const queryKey of invalidate) client.invalidateQueries({ queryKey }).catch(() => {});
    if (recentChanges.has(change)) void reapplyAfterLateReads(change, reads);
  }
}
