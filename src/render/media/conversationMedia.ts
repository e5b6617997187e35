/*
 * Fetches the list of a chat's pictures and videos, page by page from the newest to the oldest, as
 * a query that other code can prefetch and read from the cache.
 */
import { queryOptions } from '@tanstack/react-query';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import type { ConversationMediaItem } from '@/api/endpoints/chat/chatFiles';
import { peekStoredChatImage } from '@/cache/media/chatImages';

type ConversationMedia = { items: readonly ConversationMediaItem[]; hasMore: boolean };

const PAGE_SIZE = 1000;
const MAX_PAGES = 10;
const STALE_MS = 30_000;

export const conversationMediaKey = (conversationId: string) =>
  ['conversation-media', conversationId] as const;

/**
 * Also used to drop items that two pages share.
 */
export const mediaItemKey = ({ key, db_id, src }: ConversationMediaItem): string => key || `${db_id}#${src}`;

/** Finds local copies of pictures that the service has deleted, so that `peekChatImage` returns them later. */
async function findKeptCopies(items: readonly ConversationMediaItem[]) {
  for (const { type, expired, src } of items)
    if (expired && type === 'image') await peekStoredChatImage(chatImageUrl(src)).catch(() => null);
}

export async function fetchConversationMedia(
  conversationId: string,
  signal?: AbortSignal,
): Promise<ConversationMedia> {
  let { items, hasMore } = await api.getConversationMedia(conversationId, { limit: PAGE_SIZE, signal });
  // The first item is the oldest one so far, so each page asks for what comes before it. The
  // request above counts as the first of at most ten.
  for (let page = 1; hasMore && items[0]?.db_id && page < MAX_PAGES; page++) {
    const options = { limit: PAGE_SIZE, before: items[0].db_id, signal };
    const earlier = await api.getConversationMedia(conversationId, options).catch(() => null);
    const known = new Set(items.map(mediaItemKey));
    const added = (earlier?.items ?? []).filter((item) => !known.has(mediaItemKey(item)));
    // A failed or repeated page ends the loop but keeps the items found so far. Only a failure of
    // the first request fails the query.
    if (!earlier || !added.length) break;
    items = [...added, ...items];
    hasMore = earlier.hasMore;
  }
  // Not awaited, so that looking for copies doesn't delay the list.
  void findKeptCopies(items);
  return { items, hasMore };
}

export const conversationMediaQuery = (conversationId: string) =>
  queryOptions({
    queryKey: conversationMediaKey(conversationId),
    queryFn: ({ signal }) => fetchConversationMedia(conversationId, signal),
    staleTime: STALE_MS,
    retry: false,
  });
