import { api } from '@/api/api';
import { isCutOff } from '@/api/connection/connectionStatus';
import {
  HISTORY_PAGE_SIZE,
  type HistoryMessage,
  leavesGap,
  MAX_PAGE_SIZE,
  mergeAcrossGap,
  mergeNewestMessagePage,
  mergeOlderMessagePage,
} from '@/cache/messages/historyPages';
import { readCachedAiMessages } from '@/cache/messages/messageFiles';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import { changeRows, type Rows } from '@/chat/state/rowChanges';
import { widenWindow } from '@/chat/state/transcriptState';
import { itemsWithSpeech, mountedItems } from '@/chat/transcript/mountedItems';
import { cachedMessages, setCachedMessages } from '@/conversations/messages/messagesQuery';
import { mergeTranscriptOverlay } from '@/conversations/transcript/transcriptMerge';
import { userErrorMessage } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import { toChatRows } from './historyPages';

type History = readonly HistoryMessage[];

/** How many messages above the wanted one are shown with it. */
const MESSAGES_ABOVE = 10;

const cachedHistory = (chat: OpenChat): History =>
  cachedMessages(queryClient, chat.conversationId.get()) ?? [];

/** The returned function tells whether the chat still shows the same history. */
export function createHistoryCheck(chat: OpenChat): () => boolean {
  const isShown = stillShown(chat);
  const generation = chat.older.generation;
  return () => isShown() && chat.older.generation === generation;
}

/** Rows on screen keep their objects, so that they aren't rendered again. */
function withOlderRows(saved: Rows, shown: Rows): Rows {
  const [first] = shown;
  const index = first?.persisted ? saved.findIndex(({ id }) => id === first.id) : -1;
  return index < 0 ? mergeTranscriptOverlay(saved, shown) : [...saved.slice(0, index), ...shown];
}

/** Shows this many of the newest cached messages. */
export function showHistory(chat: OpenChat, count: number) {
  chat.older.shownCount = count;
  changeRows(chat, (rows) => withOlderRows(toChatRows(chat, cachedHistory(chat)), rows));
}

/** Returns false if all cached messages are already shown. */
function showMore(chat: OpenChat): boolean {
  const cached = cachedHistory(chat).length;
  const shown = chat.older.shownCount;
  if (cached <= shown) return false;
  const mountedCount = mountedItems(chat).length;
  showHistory(chat, Math.min(cached, Math.max(shown, chat.chatRows.get().length) + HISTORY_PAGE_SIZE));
  widenWindow(chat, Math.max(chat.windowRows.get(), mountedCount) + HISTORY_PAGE_SIZE);
  return true;
}

/** Adds all messages that are stored on the device to the cache. */
export async function readStoredHistory(chat: OpenChat, isCurrent: () => boolean) {
  if (chat.older.hasAllStored) return;
  const id = chat.conversationId.get();
  const stored = await readCachedAiMessages(id).catch((): History => []);
  if (!isCurrent()) return;
  chat.older.hasAllStored = true;
  const hasMore = chat.older.exceedsNewestPage !== false;
  const cached = cachedHistory(chat);
  const isGap = leavesGap(stored, cached, hasMore);
  // With a network, the server's pages continue without a gap.
  if (!stored.length || (isGap && !isCutOff())) return;
  setCachedMessages(
    queryClient,
    id,
    isGap ? mergeAcrossGap(stored, cached) : mergeNewestMessagePage(stored, cached, hasMore),
  );
}

/** The server counts its pages from the newest saved message, so unsaved ones don't count. */
const savedCount = (messages: History) => messages.filter(({ db_id }) => Boolean(db_id)).length;

async function readOlderPages(chat: OpenChat, isCurrent: () => boolean, size = HISTORY_PAGE_SIZE) {
  const id = chat.conversationId.get();
  const countBefore = cachedHistory(chat).length;
  let page = Math.floor(savedCount(cachedHistory(chat)) / size);
  while (chat.older.serverHasOlder && cachedHistory(chat).length <= countBefore) {
    page += 1;
    const { messages, hasMore } = await api.getMessagesPage(id, page, size);
    if (!isCurrent()) return;
    chat.older.serverHasOlder = hasMore;
    const merged = mergeOlderMessagePage(cachedHistory(chat), messages);
    if (!hasMore) chat.older.oldestId = merged[0]?.id ?? null;
    if (messages.length) setCachedMessages(queryClient, id, merged);
  }
}

/**
 * Loads older messages until `findIndex` returns the index of the wanted one instead of -1, and shows
 * everything from there on. Returns false if the chat doesn't contain it.
 */
export async function loadBackTo(
  chat: OpenChat,
  findIndex: (messages: History) => number,
  isCurrent: () => boolean,
): Promise<boolean> {
  const show = () => {
    const cached = cachedHistory(chat);
    const index = findIndex(cached);
    const needed = Math.min(cached.length, cached.length - index + MESSAGES_ABOVE);
    if (index >= 0 && needed > chat.older.shownCount) showHistory(chat, needed);
    return index >= 0;
  };
  if (show()) return true;
  await readStoredHistory(chat, isCurrent);
  while (isCurrent() && !show()) {
    if (!chat.older.serverHasOlder) return false;
    await readOlderPages(chat, isCurrent, MAX_PAGE_SIZE);
  }
  return isCurrent();
}

export const forgetOlderFailure = ({ older }: OpenChat) => {
  older.hasFailed = false;
};

/** Takes the next page from memory, then from the device, then from the server. */
export async function loadOlder(chat: OpenChat): Promise<void> {
  if (chat.loadingOlder.get()) return;
  const mounted = mountedItems(chat).length;
  const rows = itemsWithSpeech(chat).length;
  if (mounted < rows) return widenWindow(chat, Math.min(rows, mounted + HISTORY_PAGE_SIZE));
  if (chat.older.hasAllStored && showMore(chat)) return;

  const isCurrent = createHistoryCheck(chat);
  chat.loadingOlder.set(true);
  try {
    await readStoredHistory(chat, isCurrent);
    if (!isCurrent() || showMore(chat)) return;
    await readOlderPages(chat, isCurrent);
    if (isCurrent()) showMore(chat);
  } catch (error) {
    if (!isCurrent()) return;
    chat.older.hasFailed = true;
    chat.surroundings.toast.show(userErrorMessage(error, t('chat.historyLoadFailed')), 'error');
  } finally {
    if (isCurrent()) chat.loadingOlder.set(false);
  }
}

export const hasOlderRows = (chat: OpenChat): boolean =>
  mountedItems(chat).length < itemsWithSpeech(chat).length ||
  cachedHistory(chat).length > chat.older.shownCount ||
  (chat.chatRows.get().length > 0 && !chat.older.hasAllStored) ||
  chat.older.serverHasOlder;
