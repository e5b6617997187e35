import type { Query, QueryClient } from '@tanstack/react-query';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { subscribeApiRoute } from '@/api/origins/apiOrigins';
import { isTemporaryFailure } from '@/api/request/apiError';

const AT_ONCE_MS = 1000;
const SOON_MS = 5000;
const LATEST_MS = 60_000;

const waitAfter = (failures: number) => Math.min(LATEST_MS, SOON_MS * 2 ** (failures - 1));

type Reading = Pick<Query, 'state'>;

const mayWorkNow = ({ state: { status, error } }: Reading) => status === 'error' && isTemporaryFailure(error);

/**
 * React Query only counts all failures since the start. These are the counts at the first failure after the
 * last success.
 */
const earlierFailures = new WeakMap<Reading, { successes: number; failures: number }>();

function failuresInARow(query: Reading): number {
  const { dataUpdateCount: successes, errorUpdateCount: failures } = query.state;
  let earlier = earlierFailures.get(query);
  if (earlier?.successes !== successes) {
    earlier = { successes, failures: failures - 1 };
    earlierFailures.set(query, earlier);
  }
  return failures - earlier.failures;
}

export const retryInterval = (query: Reading) => mayWorkNow(query) && waitAfter(failuresInARow(query));

/** For data that others or other devices change and that has no live events. */
export const pollEvery = (ms: number) =>
  ({
    refetchOnWindowFocus: 'always',
    refetchInterval: (query: Reading) => retryInterval(query) || ms,
  }) as const;

export function retryOnReconnect(client: QueryClient) {
  const readAgain = () => {
    client
      .refetchQueries({ type: 'active', predicate: mayWorkNow }, { cancelRefetch: false })
      .catch(() => {});
  };
  subscribeNetworkReconnect(readAgain);
  subscribeApiRoute(readAgain);
}

export const waitForRetry = (failures: number): Promise<void> =>
  new Promise((resolve) => {
    const begin = () => {
      clearTimeout(timer);
      for (const stop of stops) stop();
      resolve();
    };
    const timer = setTimeout(begin, failures === 1 ? AT_ONCE_MS : waitAfter(failures - 1));
    const stops = [subscribeNetworkReconnect(begin), subscribeApiRoute(begin)];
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
