import type { Query, QueryClient } from '@tanstack/react-query';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { subscribeApiRoute } from '@/api/origins/apiOrigins';
import { isPassing } from '@/api/request/apiError';

const AT_ONCE_MS = 1000;
const SOON_MS = 5000;
const LATEST_MS = 60_000;

const waitAfter = (failures: number) => Math.min(LATEST_MS, SOON_MS * 2 ** (failures - 1));

/** A query, whatever it reads. */
type Reading = Pick<Query, 'state'>;

const mayWorkNow = ({ state: { status, error } }: Reading) => status === 'error' && isPassing(error);

/** How often each query had failed before it failed again after its last success. */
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

/** Interval of a query on screen. Without it, what could not be read once would be missing until the next start. */
export const untilRead = (query: Reading) => mayWorkNow(query) && waitAfter(failuresInARow(query));

/** For what others change, or another device, while somebody looks at it: nothing else tells of it. */
export const readEvery = (ms: number) =>
  ({
    refetchOnWindowFocus: 'always',
    refetchInterval: (query: Reading) => untilRead(query) || ms,
  }) as const;

/** The network has come back, or another server answers: no need to wait for the interval. */
export function readFailedOnReturn(client: QueryClient) {
  const readAgain = () => {
    client
      .refetchQueries({ type: 'active', predicate: mayWorkNow }, { cancelRefetch: false })
      .catch(() => {});
  };
  subscribeNetworkReconnect(readAgain);
  subscribeApiRoute(readAgain);
}

/** When a read that has failed so often is worth another try. */
export const nextChance = (failures: number): Promise<void> =>
  new Promise((resolve) => {
    const begin = () => {
      clearTimeout(timer);
      for (const stop of stops) stop();
      resolve();
    };
    const timer = setTimeout(begin, failures === 1 ? AT_ONCE_MS : waitAfter(failures - 1));
    const stops = [subscribeNetworkReconnect(begin), subscribeApiRoute(begin)];
  });

/** For what is read outside of the query cache: a failure that may pass is no answer. */
export async function readUntilThere<Answer>(
  read: () => Promise<Answer>,
  isWanted: () => boolean,
): Promise<Answer> {
  for (let failures = 1; ; failures += 1) {
    try {
      return await read();
    } catch (error) {
      if (!isPassing(error)) throw error;
      await nextChance(failures);
      if (!isWanted()) throw error;
    }
  }
}
