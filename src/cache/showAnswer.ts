import type { QueryClient, QueryKey } from '@tanstack/react-query';

/** Shows what the server has just said or done. A read that is under way would bring back what was there before. */
export async function showAnswer<T>(
  client: QueryClient,
  queryKey: QueryKey,
  answer: T | ((shown: T | undefined) => T | undefined),
) {
  await client.cancelQueries({ queryKey, exact: true });
  client.setQueryData<T>(queryKey, answer);
  // Where nothing was shown yet, the read that was ended is still awaited.
  if (client.getQueryData(queryKey) === undefined)
    client.refetchQueries({ queryKey, exact: true, type: 'active' }).catch(() => {});
}
