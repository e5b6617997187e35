import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { type HistoryRange, savedHistory } from '@/rooms/open-room/joinHistory';
import { isCurrent, type OpenRoom } from '@/rooms/open-room/openRoom';
import { readPage } from '@/rooms/open-room/roomHistory';
import { dropMessages } from './applyRoomEvent';

/** Enough for all messages of a room that the device stores. */
const MAX_PAGES = 4;

/** The index in `messages` at which a page begins. 0 if the page reaches further back. */
const startIndex = ([first]: readonly RoomMessage[], messages: readonly RoomMessage[]) =>
  Math.max(
    0,
    messages.findIndex(({ id }) => id === first?.id),
  );

function messagesAbove(room: OpenRoom, range: readonly RoomMessage[]): readonly RoomMessage[] {
  const { messages } = savedHistory(room.snapshot.get());
  return messages.slice(0, startIndex(range, messages));
}

/**
 * A closed room isn't told about deletions. So when it opens, older pages are read again, and messages that
 * are missing there are removed.
 */
export async function dropDeletedElsewhere(room: OpenRoom): Promise<void> {
  let newer: HistoryRange | null = room.reload.newestPage;
  for (let pages = 0; pages < MAX_PAGES && newer?.before_cursor; pages += 1) {
    if (!messagesAbove(room, newer.messages).length) return;
    const page = await readPage(room, newer.before_cursor).catch(() => null);
    if (!page || !isCurrent(room)) return;
    const older: HistoryRange = { ...page, messages: page.messages ?? [] };
    // An empty page doesn't tell which messages it covers.
    if (!older.messages.length && older.has_more) return;
    // Read again, because messages may have come or gone during the request.
    const shownAbove = messagesAbove(room, newer.messages);
    const idsOnServer = new Set(older.messages.map(({ id }) => id));
    const shownOfPage = shownAbove.slice(startIndex(older.messages, shownAbove));
    const deleted = shownOfPage.filter(({ id }) => !idsOnServer.has(id));
    if (deleted.length) dropMessages(room, new Set(deleted.map(({ id }) => id)));
    newer = older;
  }
}
