import { QueryObserver, type QueryObserverResult } from '@tanstack/react-query';
import { ApiError } from '@/api/request/apiError';
import type { HistoryMessage } from '@/cache/messages/historyPages';
import { readCachedAiMessages, writeCachedAiMessages } from '@/cache/messages/messageFiles';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { changeRows, type Rows } from '@/chat/state/rowChanges';
import { isLive } from '@/chat/state/run';
import {
  cachedMessages,
  messagesQuery,
  type NewestMessages,
  readNewestMessages,
  setCachedMessages,
} from '@/conversations/messages/messagesQuery';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { userErrorMessage } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';

type History = readonly HistoryMessage[];

const STORE_DELAY_MS = 1500;

/** Makes rows of the newest messages, back to the oldest one that is already on screen. */
export function toChatRows(chat: OpenChat, messages: History): Rows {
  const newestPageStart = Math.max(0, messages.length - chat.older.shownCount);
  const firstShown = chat.chatRows.get()[0]?.id;
  const firstShownIndex = messages.findIndex(({ id }) => String(id) === firstShown);
  const shown = messages.slice(
    firstShownIndex < 0 ? newestPageStart : Math.min(firstShownIndex, newestPageStart),
  );
  return shown.map(fromHistory);
}

/** Increasing `generation` discards requests for older messages that are still running. */
function markStartReached(chat: OpenChat) {
  chat.older.generation += 1;
  Object.assign(chat.older, {
    exceedsNewestPage: false,
    hasAllStored: true,
    serverHasOlder: false,
    hasFailed: false,
  });
  chat.loadingOlder.set(false);
}

export function showEmptyHistory(chat: OpenChat) {
  markStartReached(chat);
  changeRows(chat, () => []);
}

/** The newest page also tells whether there are older messages. */
function noteNewestPage(chat: OpenChat, { messages, hasMore }: NewestMessages) {
  chat.older.exceedsNewestPage = hasMore;
  if (hasMore) {
    const [oldest] = messages;
    const [oldestBefore] = cachedMessages(queryClient, chat.conversationId.get()) ?? [];
    chat.older.serverHasOlder = oldest?.id !== chat.older.oldestId;
    // There were more new messages than fit on one page, so the older cached ones were dropped.
    if (oldestBefore && !messages.some(({ id }) => id === oldestBefore.id)) chat.older.hasAllStored = false;
    return;
  }
  markStartReached(chat);
}

/** Reads the newest messages and returns all cached ones, without storing them on the device. */
export async function readNewestPage(chat: OpenChat): Promise<History> {
  const isShown = stillShown(chat);
  const generation = chat.older.generation;
  let newest = await readNewestMessages(queryClient, chat.conversationId.get());
  // Callers treat missing messages as deleted, so an outdated response isn't enough.
  while (newest.isLate && isShown()) {
    newest = await readNewestMessages(queryClient, chat.conversationId.get());
  }
  if (!isShown() || chat.older.generation !== generation) throw new Error('History changed');
  noteNewestPage(chat, newest);
  return newest.messages;
}

export function showSavedRows(chat: OpenChat, history: History) {
  setCachedMessages(queryClient, chat.conversationId.get(), history);
  changeRows(chat, () => toChatRows(chat, history));
}

async function readFromDevice(chat: OpenChat) {
  const id = chat.conversationId.get();
  const isShown = stillShown(chat);
  if (liveTranscript.has(id) || cachedMessages(queryClient, id)) return;
  const messages = await readCachedAiMessages(id, { latestOnly: true });
  if (!isShown() || !messages.length || cachedMessages(queryClient, id)) return;
  setCachedMessages(queryClient, id, messages);
}

function showFailure(chat: OpenChat, error: unknown) {
  // `GoneChatObserver` reports deleted chats, and the offline notice a missing network.
  if (error instanceof ApiError && [0, 403, 404, 410].includes(error.status)) return;
  chat.surroundings.toast.show(userErrorMessage(error, t('chat.historyLoadFailed')), 'error');
}

function storeOnDevice(chat: OpenChat) {
  const id = chat.conversationId.get();
  const messages = cachedMessages(queryClient, id);
  const hasMore = chat.older.exceedsNewestPage;
  if (!messages || hasMore === null) return;
  writeCachedAiMessages(id, messages, { complete: chat.older.hasAllStored, hasMore }).catch(() => {});
}

/** Writing a long history takes several frames, so it waits until scrolling has stopped. */
function createDeviceStorage(chat: OpenChat) {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const storeSoon = () => {
    if (timer !== null) clearTimeout(timer);
    timer = setTimeout(() => {
      if (Date.now() - chat.scroll.movedAt < STORE_DELAY_MS) storeSoon();
      else storeNow();
    }, STORE_DELAY_MS);
  };
  const storeNow = () => {
    if (timer === null) return;
    clearTimeout(timer);
    timer = null;
    storeOnDevice(chat);
  };
  const stop = appState.subscribe((phase) => phase !== 'active' && storeNow());
  return {
    storeSoon,
    end() {
      storeNow();
      stop();
    },
  };
}

/** Reads the messages of the chat from the device and from the server, and stores them on the device. */
export function followHistory(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const isShown = stillShown(chat);
  const { queryKey, queryFn } = messagesQuery(chat.conversationId.get(), (newest) => {
    if (isShown()) noteNewestPage(chat, newest);
  });
  const observer = new QueryObserver(queryClient, {
    queryKey,
    queryFn,
    refetchOnMount: 'always',
    // The stream of a running reply is newer than the saved messages.
    refetchOnWindowFocus: () => !isLive(chat) && !chat.run.get().reading,
  });
  const deviceStorage = createDeviceStorage(chat);
  let isFailureShown = false;
  let isDeviceRead = false;
  const applyResult = (result: QueryObserverResult<History>) => {
    const { data, dataUpdatedAt, isFetching, isSuccess, isError, error } = result;
    const hasNewData = dataUpdatedAt !== chat.historyQuery.get().updatedAt;
    const isCutOff = isDeviceRead && !data && result.isPaused;
    chat.historyQuery.set({ data, updatedAt: dataUpdatedAt, isFetching, isSuccess, error, isCutOff });
    // Reading messages from the device also sets isFetchedAfterMount, so the request has to be over.
    if ((result.isFetchedAfterMount && !isFetching) || isError) chat.historyTried.set(true);
    if (hasNewData) deviceStorage.storeSoon();
    if (isError && data && !isFailureShown) showFailure(chat, error);
    isFailureShown = isError && (isFailureShown || data !== undefined);
  };
  const stop = observer.subscribe(applyResult);
  applyResult(observer.getCurrentResult());
  void readFromDevice(chat).then(() => {
    isDeviceRead = true;
    if (isShown()) applyResult(observer.getCurrentResult());
  });
  return () => {
    stop();
    deviceStorage.end();
  };
}

export const rereadHistory = (chat: OpenChat, options?: { throwOnError: boolean }) =>
  queryClient.refetchQueries({ queryKey: messagesQuery(chat.conversationId.get()).queryKey }, options);
