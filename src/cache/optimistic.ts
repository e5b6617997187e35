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

type Change = {
  client: QueryClient;
  userId: string | null;
  edits: readonly CacheEdit[];
  /** For each changed query, the data as they were before this change. */
  before: Map<string, { key: QueryKey; data: unknown; edits: readonly CacheEdit[] }>;
  endedAt: number;
};

/** Longer than any request takes. */
const FORGOTTEN_AFTER_MS = 60_000;
/** Changes whose request is running or has just ended, oldest first. */
const recentChanges = new Set<Change>();

const edited = (edits: readonly CacheEdit[], key: QueryKey, data: unknown) =>
  edits.reduce((shown, { update }) => update(shown, key), data);

/** Changes of one account must not appear in the data of the next one. */
const isOfAccount = ({ userId }: Change) => session.getUserId() === userId;

function show(change: Change, query: Query) {
  if (!isOfAccount(change)) return;
  const { queryKey, queryHash, state } = query;
  const { data } = state;
  const edits = change.edits.filter(({ key, exact }) => matchQuery({ queryKey: key, exact }, query));
  if (!edits.length || data === undefined) return;
  change.before.set(queryHash, { key: queryKey, data, edits });
  change.client.setQueryData(queryKey, edited(edits, queryKey, data));
}

/** Undoes a refused change and keeps later ones. */
function revert(change: Change) {
  const all = [...recentChanges];
  const later = all.slice(all.indexOf(change) + 1).filter(({ client }) => client === change.client);
  for (const [hash, { key, data, edits }] of change.before) {
    const undone = (now: unknown) => edits.reduceRight((left, { undo }) => undo?.(left, key), now);
    const hasUndo = edits.every(({ undo }) => undo);
    change.client.setQueryData(key, hasUndo ? undone : withChanges(later, hash, data));
  }
}

/**
 * Returns the data from before a refused change with the later changes. Their `before` is updated, so that
 * undoing them doesn't bring the refused change back.
 */
function withChanges(later: readonly Change[], hash: string, data: unknown): unknown {
  let shown = data;
  for (const { before } of later) {
    const known = before.get(hash);
    if (!known) continue;
    before.set(hash, { ...known, data: shown });
    shown = edited(known.edits, known.key, shown);
  }
  return shown;
}

function forgetOldChanges() {
  for (const change of recentChanges) {
    if (change.endedAt < Date.now() - FORGOTTEN_AFTER_MS) recentChanges.delete(change);
  }
}

type Reads = ReadonlyMap<Query, Promise<unknown> | undefined>;

const readsUnderWay = (client: QueryClient): Reads =>
  new Map(
    client
      .getQueryCache()
      .getAll()
      .map((query) => [query, query.promise]),
  );

/**
 * Data that was requested before the change reached the server doesn't contain the change, so it is applied
 * again.
 */
const repeatAfterReads = (change: Change, reads?: Reads) =>
  change.client.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated' || event.action.type !== 'success' || event.action.manual) return;
    if (!reads || reads.has(event.query)) show(change, event.query);
  });

/** Requests that were running when the change ended may still return old data. */
async function repeatAfterLateReads(change: Change, reads: Reads) {
  const late = new Map([...reads].filter(([query, read]) => read && query.promise === read));
  if (!late.size) return;
  const stop = repeatAfterReads(change, late);
  await Promise.allSettled(late.values());
  stop();
}

/** Shows a change at once and sends it to the server. If the server refuses, the change is undone. */
export async function optimistic<T>(
  client: QueryClient,
  edits: readonly CacheEdit[],
  run: () => Promise<T>,
  invalidate: readonly QueryKey[] = edits.map((edit) => edit.key),
): Promise<T> {
  const overtaken = client.getQueryCache().findAll({
    fetchStatus: 'fetching',
    // A first load isn't cancelled, because the page would stay empty.
    predicate: (query) =>
      query.state.data !== undefined &&
      edits.some(({ key, exact }) => matchQuery({ queryKey: key, exact }, query)),
  });
  await Promise.all(overtaken.map((query) => query.cancel({ revert: true })));
  try {
    return await showWhile(client, edits, run, invalidate);
  } finally {
    client
      .refetchQueries(
        { type: 'active', predicate: (query) => overtaken.includes(query) },
        { cancelRefetch: false },
      )
      .catch(() => {});
  }
}

/** Like `optimistic`, but doesn't load the changed lists again: for small changes of long lists. */
export const optimisticWithoutReload = <T>(
  client: QueryClient,
  edits: readonly CacheEdit[],
  run: () => Promise<T>,
): Promise<T> => showWhile(client, edits, run, []);

async function showWhile<T>(
  client: QueryClient,
  edits: readonly CacheEdit[],
  run: () => Promise<T>,
  invalidate: readonly QueryKey[],
): Promise<T> {
  const userId = session.getUserId();
  const change: Change = { client, userId, edits, before: new Map(), endedAt: Number.POSITIVE_INFINITY };
  forgetOldChanges();
  recentChanges.add(change);
  for (const query of client.getQueryCache().getAll()) show(change, query);
  const stopRepeating = repeatAfterReads(change);
  try {
    const answer = await run();
    change.endedAt = Date.now();
    return answer;
  } catch (error) {
    if (isOfAccount(change)) revert(change);
    recentChanges.delete(change);
    throw error;
  } finally {
    stopRepeating();
    const reads = readsUnderWay(client);
    for (const queryKey of invalidate) client.invalidateQueries({ queryKey }).catch(() => {});
    if (recentChanges.has(change)) void repeatAfterLateReads(change, reads);
  }
}
