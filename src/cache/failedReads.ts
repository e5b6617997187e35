import type { Query, QueryClient } from '@tanstack/react-query';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { subscribeApiRoute } from '@/api/origins/apiOrigins';
import { ApiError, mayPass } from '@/api/request/apiError';

const SOON_MS = 5000;
const LATEST_MS = 60_000;

const mayWorkNow = ({ state: { status, error } }: Query) =>
  status === 'error' && error instanceof ApiError && mayPass(error.status);

/** How often each query had failed before it failed again after its last success. */
const earlierFailures = new WeakMap<Query, { successes: number; failures: number }>();

function failuresInARow(query: Query): number {
  const { dataUpdateCount: successes, errorUpdateCount: failures } = query.state;
  let earlier = earlierFailures.get(query);
  if (earlier?.successes !== successes) {
    earlier = { successes, failures: failures - 1 };
    earlierFailures.set(query, earlier);
  }
  return failures - earlier.failures;
}

/** Interval of a query on screen. Without it, what could not be read once would be missing until the next start. */
export const untilRead = (query: Query) =>
  mayWorkNow(query) && Math.min(LATEST_MS, SOON_MS * 2 ** (failuresInARow(query) - 1));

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
