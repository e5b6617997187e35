import { HISTORY_PAGE_SIZE, type HistoryMessage } from '@/cache/messages/historyPages';
import { createStore } from '@/lib/store';

type HistoryRead = {
  data: readonly HistoryMessage[] | undefined;
  updatedAt: number;
  isFetching: boolean;
  isSuccess: boolean;
  error: unknown;
  /** No messages are stored on the device, and there is no network. */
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
    /** Increased to invalidate running reads of older messages. */
    generation: 0,
    /** How many of the newest saved messages are in the transcript. */
    shownCount: HISTORY_PAGE_SIZE,
    /** Whether the server has messages older than its newest page; null until that page was read. */
    exceedsNewestPage: null as boolean | null,
    /** Whether all messages that are stored on the device are in the query cache. */
    hasAllStored: false,
    /** Whether the server has messages older than those on the device. */
    serverHasOlder: false,
    /** The first message of the whole chat; null until it has been loaded. */
    oldestId: null as HistoryMessage['id'] | null,
    hasFailed: false,
  },
  loadingOlder: createStore(false),

  /** Ids of replies whose long step results are being loaded. */
  detailsLoading: createStore<ReadonlySet<string>>(new Set()),
});
