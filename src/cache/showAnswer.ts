import type { QueryClient, QueryKey } from '@tanstack/react-query';

/**
 * Puts an answer of the server into the cache. Cancels running requests for the same query, because they may
 * return older data.
 */
export async function showAnswer<T>(
  client: QueryClient,
  queryKey: QueryKey,
  answer: T | ((shown: T | undefined) => T | undefined),
) {
  await client.cancelQueries({ queryKey, exact: true });
  client.setQueryData<T>(queryKey, answer);
  // If nothing was cached yet, the cancelled request has to be repeated.
  if (client.getQueryData(queryKey) === undefined)
    client.refetchQueries({ queryKey, exact: true, type: 'active' }).catch(() => {});
}
