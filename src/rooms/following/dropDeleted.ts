import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { type Stretch, savedStretch } from '@/rooms/open-room/joinHistory';
import { isCurrent, type OpenRoom } from '@/rooms/open-room/openRoom';
import { readPage } from '@/rooms/open-room/roomHistory';
import { dropMessages } from './applyRoomEvent';

/** Enough for all messages of a room that the device stores. */
const MOST_PAGES = 4;

/** The index in `messages` at which a page begins. 0 if the page reaches further back. */
const startOf = ([first]: readonly RoomMessage[], messages: readonly RoomMessage[]) =>
  Math.max(
    0,
    messages.findIndex(({ id }) => id === first?.id),
  );

function knownAbove(room: OpenRoom, stretch: readonly RoomMessage[]): readonly RoomMessage[] {
  const { messages } = savedStretch(room.snapshot.get());
  return messages.slice(0, startOf(stretch, messages));
}

/**
 * A closed room isn't told about deletions. So when it opens, older pages are read again, and messages that
 * are missing there are removed.
 */
export async function dropDeletedElsewhere(room: OpenRoom): Promise<void> {
  let newer: Stretch | null = room.reload.newest;
  for (let pages = 0; pages < MOST_PAGES && newer?.before_cursor; pages += 1) {
    if (!knownAbove(room, newer.messages).length) return;
    const page = await readPage(room, newer.before_cursor).catch(() => null);
    if (!page || !isCurrent(room)) return;
    const older: Stretch = { ...page, messages: page.messages ?? [] };
    // An empty page doesn't tell which messages it covers.
    if (!older.messages.length && older.has_more) return;
    const known = knownAbove(room, newer.messages);
    const there = new Set(older.messages.map(({ id }) => id));
    const covered = known.slice(startOf(older.messages, known));
    const gone = covered.filter(({ id }) => !there.has(id));
    if (gone.length) dropMessages(room, new Set(gone.map(({ id }) => id)));
    newer = older;
  }
}
