import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { session } from '@/api/session/session';

/** A change of cached data: of every query whose key begins with `key`, or of that one query alone. */
export type CacheEdit = {
  key: QueryKey;
  exact?: boolean;
  /** Gives the new data; the old data stays as it is. */
  update(data: unknown, queryKey: QueryKey): unknown;
};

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
  const before = new Map<string, { key: QueryKey; data: unknown }>();
  edits.forEach((edit, index) => {
    for (const { queryKey, state } of client.getQueryCache().findAll(filters[index])) {
      if (state.data === undefined) continue;
      const id = JSON.stringify(queryKey);
      if (!before.has(id)) before.set(id, { key: queryKey, data: state.data });
      client.setQueryData(queryKey, edit.update(state.data, queryKey));
    }
  });

  try {
    return await run();
  } catch (error) {
    // Data of the account before must not come back under the next one.
    if (session.getUserId() === userId) {
      for (const { key, data } of before.values()) client.setQueryData(key, data);
    }
    throw error;
  } finally {
    for (const queryKey of invalidate) client.invalidateQueries({ queryKey }).catch(() => {});
  }
}
