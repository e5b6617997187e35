import { isTemporaryFailure } from '@/api/request/apiError';
import { waitForRetry } from '@/cache/queryRetries';
import { readFailure } from '@/lib/failure';

const MAX_PARALLEL = 3;
/** Pages before the current one are less urgent than those after it. */
const BACKWARD_PENALTY = 1.5;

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

/** Loads the pages of a document, nearest to the current one first. */
export function loadPages({ count, maxDistance, fetchPage, onPage, onFailure }: PageLoading) {
  const waiting = new Set(Array.from({ length: count }, (_, page) => page));
  const failures = new Map<number, number>();
  let currentPage = 0;
  let running = 0;
  let isStopped = false;

  // 0.5: if both are equally far, the page after the current one is loaded first.
  const distance = (page: number) =>
    page >= currentPage ? page - currentPage : (currentPage - page) * BACKWARD_PENALTY + 0.5;

  /** Null if all pages are loaded or too far away. */
  function takeNext(): number | null {
    let nearest: number | null = null;
    for (const page of waiting) {
      const isNearer = nearest === null ? distance(page) <= maxDistance : distance(page) < distance(nearest);
      if (isNearer) nearest = page;
    }
    if (nearest !== null) waiting.delete(nearest);
    return nearest;
  }

  async function handleFailure(page: number, error: unknown) {
    if (isStopped) return;
    const failureCount = (failures.get(page) ?? 0) + 1;
    failures.set(page, failureCount);
    const isTemporary = isTemporaryFailure(error);
    if (!isTemporary || failureCount > 1) onFailure(page, readFailure(error).status === 0);
    if (!isTemporary) return;
    await waitForRetry(failureCount);
    waiting.add(page);
    start();
  }

  function start() {
    while (!isStopped && running < MAX_PARALLEL) {
      const page = takeNext();
      if (page === null) return;
      running += 1;
      fetchPage(page)
        .then(
          (uri) => isStopped || onPage(page, uri),
          (error) => void handleFailure(page, error),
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
      isStopped = true;
    },
  };
}
