import { api } from '@/api/api';
import { isPassing } from '@/api/request/apiError';
import { readUntilThere } from '@/cache/failedReads';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { isCurrent, type OpenRoom } from '@/rooms/open-room/openRoom';

const LONGEST = 200;

/** What somebody looks for in a room, and what has been found so far. */
export type RoomSearch = {
  readonly text: string;
  readonly hits: readonly RoomMessage[];
  /** Leads further back. */
  readonly cursor: string | null;
  readonly progress: 'none' | 'loading' | 'failed' | 'done';
};

const changeSearch = (room: OpenRoom, change: Partial<RoomSearch>) => {
  const search = room.search.get();
  if (search) room.search.set({ ...search, ...change });
};

/** From the newest message on, or further back from a cursor. A new search takes the place of the one before. */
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
      // A single failure passes before anybody needs to hear of it.
      if (isWanted() && (hasFailed || !isPassing(error))) changeSearch(room, { progress: 'failed' });
      hasFailed = true;
      throw error;
    });
  const page = await readUntilThere(read, isWanted).catch(() => null);
  const search = room.search.get();
  if (!page || !search || !isWanted()) return;
  const earlier = before ? search.hits : [];
  const known = new Set(earlier.map(({ id }) => id));
  const found = page.messages?.filter(({ id }) => !known.has(id)) ?? [];
  changeSearch(room, {
    progress: 'done',
    hits: [...earlier, ...found],
    cursor: (page.has_more && page.before_cursor) || null,
  });
}

/** Looks for other words, at once. */
export function searchFor(room: OpenRoom, text: string) {
  room.search.set({ text: text.slice(0, LONGEST), hits: [], cursor: null, progress: 'none' });
  void loadSearch(room);
}

export const openSearch = (room: OpenRoom) => searchFor(room, '');

export function closeSearch(room: OpenRoom) {
  room.searchRequest?.abort();
  room.search.set(null);
}

/** Further back, or once more what has failed. */
export const searchOn = (room: OpenRoom) => void loadSearch(room, room.search.get()?.cursor);

/** Messages are gone: they must not be found any more. */
export function searchAgain(room: OpenRoom) {
  const search = room.search.get();
  if (search) searchFor(room, search.text);
}
