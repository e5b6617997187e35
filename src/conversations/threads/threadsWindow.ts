import { THREADS_PAGE } from '@/api/records/threads';
import { createStore } from '@/lib/store';

export const LARGEST_WINDOW = 3000;

const rows = createStore({ wanted: THREADS_PAGE, confirmed: 0, growthFailed: false });

const isLoadingMore = ({ wanted, confirmed }: { wanted: number; confirmed: number }) =>
  confirmed > 0 && wanted > confirmed;

export const threadsWindowLimit = () => rows.get().wanted;

/** Returns false if the list can't become longer now. After true, the caller has to read the list again. */
export function requestMoreThreads(): boolean {
  const { wanted, confirmed } = rows.get();
  if (confirmed === 0 || wanted > confirmed || wanted >= LARGEST_WINDOW) return false;
  const larger = Math.min(confirmed + THREADS_PAGE, LARGEST_WINDOW);
  rows.set({ wanted: larger, confirmed, growthFailed: false });
  return true;
}

/** `asked` is the requested limit, and `answeredLimit` the one that the server applied. */
export function noteThreadsRead(asked: number, answeredLimit: unknown) {
  const { wanted, confirmed, growthFailed } = rows.get();
  const next = Math.max(confirmed, Number(answeredLimit) || asked);
  rows.set({
    wanted: Math.max(wanted, next),
    confirmed: next,
    growthFailed: growthFailed && next === confirmed,
  });
}

export function noteThreadsReadFailed(asked: number) {
  const { wanted, confirmed } = rows.get();
  if (isLoadingMore(rows.get()) && asked >= wanted) {
    rows.set({ wanted: confirmed, confirmed, growthFailed: true });
  }
}

export const useThreadsLoadingMore = () => rows.use(isLoadingMore);
export const useMoreThreadsFailed = () => rows.use(({ growthFailed }) => growthFailed);
