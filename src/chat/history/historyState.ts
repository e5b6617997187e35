import { HISTORY_PAGE_SIZE, type HistoryMessage } from '@/cache/messages/historyPages';
import { createStore } from '@/lib/store';

/** The saved messages as they were read last. */
export type HistoryRead = {
  data: readonly HistoryMessage[] | undefined;
  /** Milliseconds; 0 before the first. */
  updatedAt: number;
  isFetching: boolean;
  isSuccess: boolean;
  error: unknown;
  /** The device keeps nothing of the chat, and there is no network to ask. */
  isCutOff: boolean;
};

const NOTHING_READ: HistoryRead = {
  data: undefined,
  updatedAt: 0,
  isFetching: false,
  isSuccess: false,
  error: null,
  isCutOff: false,
};

export const historyState = () => ({
  historyQuery: createStore(NOTHING_READ),
  /** The first read has ended, well or not. */
  historyTried: createStore(false),

  older: {
    /** Counts the readings of the history: an older one writes nothing. */
    generation: 0,
    /** So many of the newest saved messages are rows. */
    window: HISTORY_PAGE_SIZE,
    /** The newest page said that there is more; null until it came. */
    hasMore: null as boolean | null,
    /** All that the device keeps has been read, or there is nothing older. */
    isWhole: false,
    /** The server has pages before those. */
    hasPages: false,
    /** The first message of the chat, once it has been read. */
    firstId: null as HistoryMessage['id'] | null,
    /** The last try failed: scrolling tries again only after the next drag. */
    hasFailed: false,
  },
  loadingOlder: createStore(false),

  /** Replies whose left-out details are on their way. */
  detailsLoading: createStore<ReadonlySet<string>>(new Set()),
});
