import { matchQuery, type Query, type QueryClient, type QueryKey } from '@tanstack/react-query';
import { session } from '@/api/session/session';

/** A change of cached data: of every query whose key begins with `key`, or of that one query alone. */
export type CacheEdit = {
  key: QueryKey;
  exact?: boolean;
  /** Gives the new data; the old data stays as it is. */
  update(data: unknown, queryKey: QueryKey): unknown;
};

/** Longer than any answer is under way. */
const FORGOTTEN_AFTER_MS = 60_000;
/** The edits whose call runs, or has ended a moment ago. */
const recentEdits = new Set<{ client: QueryClient; edit: CacheEdit; endedAt: number }>();

function repeatEdit(client: QueryClient, { key, exact, update }: CacheEdit, query: Query) {
  if (!matchQuery({ queryKey: key, exact }, query)) return;
  client.setQueryData(query.queryKey, update(query.state.data, query.queryKey));
}

/** Whoever puts an answer into the cache by hand asks for this: it may not know yet what the user has changed. */
export function repeatEdits(client: QueryClient, queryKey: QueryKey, askedAt: number) {
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (!query) return;
  for (const recent of recentEdits) {
    const { edit, endedAt } = recent;
    if (endedAt < Date.now() - FORGOTTEN_AFTER_MS) recentEdits.delete(recent);
    else if (recent.client === client && endedAt >= askedAt) repeatEdit(client, edit, query);
  }
}

/** An answer that arrives while the call still runs may not know of the change. */
const repeatAfterReads = (client: QueryClient, edits: readonly CacheEdit[]) =>
  client.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated' || event.action.type !== 'success' || event.action.manual) return;
    for (const edit of edits) repeatEdit(client, edit, event.query);
  });

/** Shows a change at once, then asks the server. When it refuses, what was there before comes back. */
export async function optimistic<T>(
  client: QueryClient,
  edits: readonly CacheEdit[],
  run: () => Promise<T>,
  invalidate: readonly QueryKey[] = edits.map((edit) => edit.key),
): Promise<T> {
  const filters = edits.map(({ key, exact = false }) => ({ queryKey: key, exact }));
  await Promise.all(filters.map((filter) => client.cancelQueries(filter)));

  const userId = session.getUserId();
  const startedAt = Date.now();
  const before = new Map<string, { key: QueryKey; data: unknown }>();
  edits.forEach((edit, index) => {
    for (const { queryKey, state } of client.getQueryCache().findAll(filters[index])) {
      if (state.data === undefined) continue;
      const id = JSON.stringify(queryKey);
      if (!before.has(id)) before.set(id, { key: queryKey, data: state.data });
      client.setQueryData(queryKey, edit.update(state.data, queryKey));
    }
  });

  const own = edits.map((edit) => ({ client, edit, endedAt: Number.POSITIVE_INFINITY }));
  for (const one of own) recentEdits.add(one);
  const stopRepeating = repeatAfterReads(client, edits);
  try {
    const answer = await run();
    for (const one of own) one.endedAt = Date.now();
    return answer;
  } catch (error) {
    for (const one of own) recentEdits.delete(one);
    // Data of the account before must not come back under the next one.
    if (session.getUserId() === userId) {
      for (const { key, data } of before.values()) {
        client.setQueryData(key, data);
        // What else the user has changed since stands.
        repeatEdits(client, key, startedAt);
      }
    }
    throw error;
  } finally {
    stopRepeating();
    for (const queryKey of invalidate) client.invalidateQueries({ queryKey }).catch(() => {});
  }
}
