import type { Query, QueryClient } from '@tanstack/react-query';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { subscribeApiRoute } from '@/api/origins/apiOrigins';
import { isTemporaryFailure } from '@/api/request/apiError';

/** Before the first retry of requests outside of the query cache. */
const QUICK_RETRY_MS = 1000;
const BASE_RETRY_MS = 5000;
const MAX_RETRY_MS = 60_000;

const retryDelay = (failures: number) => Math.min(MAX_RETRY_MS, BASE_RETRY_MS * 2 ** (failures - 1));

type QueryWithState = Pick<Query, 'state'>;

const hasTemporaryFailure = ({ state: { status, error } }: QueryWithState) =>
  status === 'error' && isTemporaryFailure(error);

/** React Query only counts all failures since the start. These are its counts at the last success. */
const countsAtLastSuccess = new WeakMap<QueryWithState, { successes: number; failures: number }>();

function failuresInARow(query: QueryWithState): number {
  const { dataUpdateCount: successes, errorUpdateCount: failures } = query.state;
  let lastSuccess = countsAtLastSuccess.get(query);
  if (lastSuccess?.successes !== successes) {
    // Called for the first failure after a success.
    lastSuccess = { successes, failures: failures - 1 };
    countsAtLastSuccess.set(query, lastSuccess);
  }
  return failures - lastSuccess.failures;
}

/** A `refetchInterval` for React Query: false if the last request succeeded. */
export const retryInterval = (query: QueryWithState) =>
  hasTemporaryFailure(query) && retryDelay(failuresInARow(query));

/** For data that others or other devices change and that has no live events. */
export const pollEvery = (ms: number) =>
  ({
    refetchOnWindowFocus: 'always',
    refetchInterval: (query: QueryWithState) => retryInterval(query) || ms,
  }) as const;

export function retryOnReconnect(client: QueryClient) {
  const refetchFailed = () => {
    client
      .refetchQueries({ type: 'active', predicate: hasTemporaryFailure }, { cancelRefetch: false })
      .catch(() => {});
  };
  subscribeNetworkReconnect(refetchFailed);
  subscribeApiRoute(refetchFailed);
}

/** Ends early when the network is back or the server has another address. */
export const waitForRetry = (failures: number): Promise<void> =>
  new Promise((resolve) => {
    const finish = () => {
      clearTimeout(timer);
      for (const unsubscribe of subscriptions) unsubscribe();
      resolve();
    };
    const timer = setTimeout(finish, failures === 1 ? QUICK_RETRY_MS : retryDelay(failures - 1));
    const subscriptions = [subscribeNetworkReconnect(finish), subscribeApiRoute(finish)];
  });

/** Like `retryInterval`, for requests outside of the query cache. */
export async function retryUntilAnswered<Answer>(
  read: () => Promise<Answer>,
  isWanted: () => boolean,
): Promise<Answer> {
  for (let failures = 1; ; failures += 1) {
    try {
      return await read();
    } catch (error) {
      if (!isTemporaryFailure(error)) throw error;
      await waitForRetry(failures);
      if (!isWanted()) throw error;
    }
  }
}
