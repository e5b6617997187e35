import { api } from '@/api/api';
import { isCutOff } from '@/api/connection/connectionStatus';
import {
  HISTORY_PAGE_SIZE,
  type HistoryMessage,
  LARGEST_PAGE,
  leavesGap,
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
import { listItems, mountedItems } from '@/chat/transcript/mountedItems';
import { cachedMessages, setCachedMessages } from '@/conversations/messages/messagesQuery';
import { mergeTranscriptOverlay } from '@/conversations/transcript/transcriptMerge';
import { userErrorMessage } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import { toChatRows } from './historyPages';

type History = readonly HistoryMessage[];

/** How many messages above the wanted one are shown with it. */
const MESSAGES_ABOVE = 10;

const heldMessages = (chat: OpenChat): History =>
  cachedMessages(queryClient, chat.conversationId.get()) ?? [];

/** The returned function tells whether the chat still shows the same history. */
export function ownsHistory(chat: OpenChat): () => boolean {
  const isShown = stillShown(chat);
  const generation = chat.older.generation;
  return () => isShown() && chat.older.generation === generation;
}

/** Rows on screen keep their objects, so that they aren't rendered again. */
function withOlderRows(saved: Rows, shown: Rows): Rows {
  const [first] = shown;
  const place = first?.persisted ? saved.findIndex(({ id }) => id === first.id) : -1;
  return place < 0 ? mergeTranscriptOverlay(saved, shown) : [...saved.slice(0, place), ...shown];
}

export function showHistory(chat: OpenChat, messages: number) {
  chat.older.window = messages;
  changeRows(chat, (rows) => withOlderRows(toChatRows(chat, heldMessages(chat)), rows));
}

/** Returns false if all cached messages are already shown. */
function showMore(chat: OpenChat): boolean {
  const held = heldMessages(chat).length;
  const shown = chat.older.window;
  if (held <= shown) return false;
  const mounted = mountedItems(chat).length;
  showHistory(chat, Math.min(held, Math.max(shown, chat.chatRows.get().length) + HISTORY_PAGE_SIZE));
  widenWindow(chat, Math.max(chat.windowRows.get(), mounted) + HISTORY_PAGE_SIZE);
  return true;
}

export async function readStoredHistory(chat: OpenChat, isCurrent: () => boolean) {
  if (chat.older.hasAllStored) return;
  const id = chat.conversationId.get();
  const kept = await readCachedAiMessages(id).catch((): History => []);
  if (!isCurrent()) return;
  chat.older.hasAllStored = true;
  const hasMore = chat.older.hasMore !== false;
  const held = heldMessages(chat);
  const isGap = leavesGap(kept, held, hasMore);
  // With a network, the server's pages continue without a gap.
  if (!kept.length || (isGap && !isCutOff())) return;
  setCachedMessages(
    queryClient,
    id,
    isGap ? mergeAcrossGap(kept, held) : mergeNewestMessagePage(kept, held, hasMore),
  );
}

/** The server counts its pages from the newest saved message, so unsaved ones don't count. */
const savedCount = (messages: History) => messages.filter(({ db_id: id }) => id ?? false).length;

async function readOlderPages(chat: OpenChat, isCurrent: () => boolean, size = HISTORY_PAGE_SIZE) {
  const id = chat.conversationId.get();
  const held = heldMessages(chat).length;
  let page = Math.floor(savedCount(heldMessages(chat)) / size);
  while (chat.older.serverHasOlder && heldMessages(chat).length <= held) {
    page += 1;
    const { messages, hasMore } = await api.getMessagesPage(id, page, size);
    if (!isCurrent()) return;
    chat.older.serverHasOlder = hasMore;
    const merged = mergeOlderMessagePage(heldMessages(chat), messages);
    if (!hasMore) chat.older.oldestId = merged[0]?.id ?? null;
    if (messages.length) setCachedMessages(queryClient, id, merged);
  }
}

/**
 * Loads older messages until `placeIn` returns the index of the wanted one instead of -1, and shows
 * everything from there on. Returns false if the chat doesn't contain it.
 */
export async function showBackTo(
  chat: OpenChat,
  placeIn: (messages: History) => number,
  isCurrent: () => boolean,
): Promise<boolean> {
  const show = () => {
    const held = heldMessages(chat);
    const place = placeIn(held);
    const needed = Math.min(held.length, held.length - place + MESSAGES_ABOVE);
    if (place >= 0 && needed > chat.older.window) showHistory(chat, needed);
    return place >= 0;
  };
  if (show()) return true;
  await readStoredHistory(chat, isCurrent);
  while (isCurrent() && !show()) {
    if (!chat.older.serverHasOlder) return false;
    await readOlderPages(chat, isCurrent, LARGEST_PAGE);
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
  const rows = listItems(chat).length;
  if (mounted < rows) return widenWindow(chat, Math.min(rows, mounted + HISTORY_PAGE_SIZE));
  if (chat.older.hasAllStored && showMore(chat)) return;

  const isCurrent = ownsHistory(chat);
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
  mountedItems(chat).length < listItems(chat).length ||
  heldMessages(chat).length > chat.older.window ||
  (chat.chatRows.get().length > 0 && !chat.older.hasAllStored) ||
  chat.older.serverHasOlder;
