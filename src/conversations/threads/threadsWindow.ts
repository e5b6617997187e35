import { THREADS_PAGE } from '@/api/records/threads';
import { createStore } from '@/lib/store';

// The list of chats is loaded as one page that grows when the user scrolls to its end.

export const MAX_WINDOW = 3000;

/** Numbers of chats. `confirmed` is 0 until the list was loaded for the first time. */
const windowSize = createStore({ wanted: THREADS_PAGE, confirmed: 0, growthFailed: false });

const isLoadingMore = ({ wanted, confirmed }: { wanted: number; confirmed: number }) =>
  confirmed > 0 && wanted > confirmed;

export const threadsWindowLimit = () => windowSize.get().wanted;

/** Returns false if the list can't become longer now. After true, the caller has to read the list again. */
export function requestMoreThreads(): boolean {
  const { wanted, confirmed } = windowSize.get();
  if (confirmed === 0 || isLoadingMore({ wanted, confirmed }) || wanted >= MAX_WINDOW) return false;
  const nextLimit = Math.min(confirmed + THREADS_PAGE, MAX_WINDOW);
  windowSize.set({ wanted: nextLimit, confirmed, growthFailed: false });
  return true;
}

/** `requested` is the limit in the request, and `appliedLimit` the one that the server applied. */
export function noteThreadsRead(requested: number, appliedLimit: unknown) {
  const { wanted, confirmed, growthFailed } = windowSize.get();
  const newLimit = Math.max(confirmed, Number(appliedLimit) || requested);
  windowSize.set({
    wanted: Math.max(wanted, newLimit),
    confirmed: newLimit,
    growthFailed: growthFailed && newLimit === confirmed,
  });
}

export function noteThreadsReadFailed(requested: number) {
  const { wanted, confirmed } = windowSize.get();
  if (isLoadingMore(windowSize.get()) && requested >= wanted) {
    windowSize.set({ wanted: confirmed, confirmed, growthFailed: true });
  }
}

export const useThreadsLoadingMore = () => windowSize.use(isLoadingMore);
export const useMoreThreadsFailed = () => windowSize.use(({ growthFailed }) => growthFailed);
