import { isTemporaryFailure } from '@/api/request/apiError';
import { waitForRetry } from '@/cache/queryRetries';
import { readFailure } from '@/lib/failure';

const AT_ONCE = 3;
/** Pages before the current one are less urgent than those after it. */
const BACKWARDS = 1.5;

type PageLoading = {
  count: number;
  /** How far from the current page others are loaded. */
  maxDistance: number;
  fetchPage: (page: number) => Promise<string>;
  onPage: (page: number, uri: string) => void;
  /**
   * Pages are tried again after temporary failures, of which the first one isn't reported. `isOffline`: the
   * server couldn't be reached.
   */
  onFailure: (page: number, isOffline: boolean) => void;
};

export function loadPages({ count, maxDistance, fetchPage, onPage, onFailure }: PageLoading) {
  const waiting = new Set(Array.from({ length: count }, (_, page) => page));
  const failures = new Map<number, number>();
  let currentPage = 0;
  let running = 0;
  let stopped = false;

  const distance = (page: number) =>
    page >= currentPage ? page - currentPage : (currentPage - page) * BACKWARDS + 0.5;

  function takeNext(): number | null {
    let nearest: number | null = null;
    for (const page of waiting) {
      const isNearer = nearest === null ? distance(page) <= maxDistance : distance(page) < distance(nearest);
      if (isNearer) nearest = page;
    }
    if (nearest !== null) waiting.delete(nearest);
    return nearest;
  }

  async function fail(page: number, error: unknown) {
    if (stopped) return;
    const times = (failures.get(page) ?? 0) + 1;
    failures.set(page, times);
    const comesBack = isTemporaryFailure(error);
    if (!comesBack || times > 1) onFailure(page, readFailure(error).status === 0);
    if (!comesBack) return;
    await waitForRetry(times);
    waiting.add(page);
    start();
  }

  function start() {
    while (!stopped && running < AT_ONCE) {
      const page = takeNext();
      if (page === null) return;
      running += 1;
      fetchPage(page)
        .then(
          (uri) => stopped || onPage(page, uri),
          (error) => void fail(page, error),
        )
        .finally(() => {
          running -= 1;
          start();
        });
    }
  }

  start();
  return {
    moveTo(page: number) {
      currentPage = page;
      start();
    },
    stop() {
      stopped = true;
    },
  };
}
