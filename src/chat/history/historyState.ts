import { HISTORY_PAGE_SIZE, type HistoryMessage } from '@/cache/messages/historyPages';
import { OPEN_WINDOW_ROWS } from '@/chat/transcript/rowWindow';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { createStore } from '@/lib/store';

/** The saved messages as they were read last. */
export type HistoryRead = {
  data: readonly HistoryMessage[] | undefined;
  /** Milliseconds; 0 before the first. */
  updatedAt: number;
  isFetching: boolean;
  isSuccess: boolean;
  error: unknown;
};

export const NOTHING_READ: HistoryRead = {
  data: undefined,
  updatedAt: 0,
  isFetching: false,
  isSuccess: false,
  error: null,
};

type Choices = Readonly<Record<string, boolean>>;
/** What the user opened or closed of the steps, by the key of their row. */
export type Disclosures = {
  readonly values: Choices;
  readonly tools: Readonly<Record<string, Choices>>;
  /** The one that changed last, for those who hold its place on screen. */
  readonly layout?: { key: string; token: number };
};

export const historyState = (rows: readonly ChatRow[] = []) => ({
  /** The transcript. Changed with `changeRows` and its like only. */
  chatRows: createStore(rows),
  /** What is said in a call, until history has it. */
  voiceRows: createStore<readonly { turnId: string; bubble: ChatRow; serverId?: string }[]>([]),

  historyQuery: createStore(NOTHING_READ),
  /** The first read has ended, well or not. */
  historyTried: createStore(false),
  /** The newest page said that there is more; null until it came. */
  historyHasMore: null as boolean | null,
  /** All that the device keeps has been read, or there is nothing older. */
  fullHistoryRead: false,

  /** The first message of the chat, once it has been read. */
  firstMessage: null as HistoryMessage['id'] | null,
  hasOlderPages: false,
  loadingOlder: createStore(false),
  /** The last try failed: scrolling tries again only after the next drag. */
  olderLoadFailed: false,

  /** So many of the newest saved messages are rows. */
  historyWindow: HISTORY_PAGE_SIZE,
  /** So many of the newest rows are in the list, from the first one of these on, and so many it draws at once. */
  windowRows: createStore(OPEN_WINDOW_ROWS),
  mountCap: OPEN_WINDOW_ROWS,

  /** Replies whose left-out details are on their way. */
  detailsLoading: createStore<ReadonlySet<string>>(new Set()),

  /** By the id of a live row: the id under which the server saved it. */
  savedMessageIds: new Map<string, string>(),

  disclosures: createStore<Disclosures>({ values: {}, tools: {} }),
});

/** Counts the reads of the newest messages: an older read writes nothing. It only ever grows. */
export const historyGeneration = () => ({ historyGen: 0 });
