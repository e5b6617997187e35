import { HISTORY_PAGE_SIZE, type HistoryMessage } from '@/cache/messages/historyPages';
import { createStore } from '@/lib/store';

export type HistoryRead = {
  data: readonly HistoryMessage[] | undefined;
  /** In milliseconds; 0 before the first read. */
  updatedAt: number;
  isFetching: boolean;
  isSuccess: boolean;
  error: unknown;
  /** Nothing is stored on the device, and there is no network. */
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
  /** The first read has ended, successfully or not. */
  historyTried: createStore(false),

  older: {
    /** Counts the reads of older messages: only the latest may change the history. */
    generation: 0,
    /** How many of the newest saved messages have rows. */
    window: HISTORY_PAGE_SIZE,
    /** Whether the newest page has older ones behind it; null until it was read. */
    hasMore: null as boolean | null,
    /** Everything that is stored on the device has been read. */
    isWhole: false,
    /** The server has older pages than those on the device. */
    hasPages: false,
    firstId: null as HistoryMessage['id'] | null,
    /** The last read failed: the next drag allows another try. */
    hasFailed: false,
  },
  loadingOlder: createStore(false),

  /** Ids of replies. */
  detailsLoading: createStore<ReadonlySet<string>>(new Set()),
});
