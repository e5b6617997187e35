import { api } from '@/api/api';
import { isTemporaryFailure } from '@/api/request/apiError';
import { retryUntilAnswered } from '@/cache/queryRetries';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { isCurrent, type OpenRoom } from '@/rooms/open-room/openRoom';

const MAX_QUERY_LENGTH = 200;

export type RoomSearch = {
  readonly text: string;
  readonly hits: readonly RoomMessage[];
  readonly cursor: string | null;
  readonly progress: 'none' | 'loading' | 'failed' | 'done';
};

const changeSearch = (room: OpenRoom, change: Partial<RoomSearch>) => {
  const search = room.search.get();
  if (search) room.search.set({ ...search, ...change });
};

async function loadSearch(room: OpenRoom, before: string | null = null) {
  room.searchRequest?.abort();
  const query = room.search.get()?.text.trim();
  if (!query || !isCurrent(room)) return;
  const request = new AbortController();
  room.searchRequest = request;
  changeSearch(room, { progress: 'loading' });
  const options = { query, before, ownerId: room.user.id, signal: request.signal };
  const isWanted = () => !request.signal.aborted && isCurrent(room);
  let hasFailed = false;
  const read = () =>
    api.getRoomMessages(room.id, options).catch((error: unknown) => {
      // The first failure isn't shown, because the retry usually succeeds.
      if (isWanted() && (hasFailed || !isTemporaryFailure(error))) changeSearch(room, { progress: 'failed' });
      hasFailed = true;
      throw error;
    });
  const page = await retryUntilAnswered(read, isWanted).catch(() => null);
  const search = room.search.get();
  if (!page || !search || !isWanted()) return;
  const earlierHits = before ? search.hits : [];
  const earlierIds = new Set(earlierHits.map(({ id }) => id));
  const found = page.messages?.filter(({ id }) => !earlierIds.has(id)) ?? [];
  changeSearch(room, {
    progress: 'done',
    hits: [...earlierHits, ...found],
    cursor: (page.has_more && page.before_cursor) || null,
  });
}

export function searchFor(room: OpenRoom, text: string) {
  room.search.set({ text: text.slice(0, MAX_QUERY_LENGTH), hits: [], cursor: null, progress: 'none' });
  void loadSearch(room);
}

export const openSearch = (room: OpenRoom) => searchFor(room, '');

export function closeSearch(room: OpenRoom) {
  room.searchRequest?.abort();
  room.search.set(null);
}

/** Loads older matches, or repeats a failed request. */
export const continueSearch = (room: OpenRoom) => void loadSearch(room, room.search.get()?.cursor);

export function searchAgain(room: OpenRoom) {
  const search = room.search.get();
  if (search) searchFor(room, search.text);
}
