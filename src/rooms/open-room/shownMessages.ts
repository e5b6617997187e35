import type { RoomMessage } from '@/rooms/messages/roomRecords';
import type { OpenRoom } from './openRoom';

type Messages = readonly RoomMessage[];

/** So many more are handed to the list at a time: phones lay out all that stands above the end before they show it. */
export const SHOWN_AT_ONCE = 40;

/** The message from which on a room is drawn when it opens; null: all of it. */
export const firstToShow = (messages: Messages): string | null =>
  messages.length > SHOWN_AT_ONCE ? (messages.at(-SHOWN_AT_ONCE)?.id ?? null) : null;

const placeOf = (messages: Messages, first: string | null) =>
  first === null
    ? 0
    : Math.max(
        0,
        messages.findIndex(({ id }) => id === first),
      );

export const shownMessages = (messages: Messages, first: string | null): Messages => {
  const place = placeOf(messages, first);
  return place ? messages.slice(place) : messages;
};

/** Draws more of what is known already. False when all of it is drawn. */
export function showOlder({ snapshot, firstShown }: OpenRoom): boolean {
  const { messages } = snapshot.get();
  const place = placeOf(messages, firstShown.get());
  if (!place) return false;
  firstShown.set(messages[place - SHOWN_AT_ONCE]?.id ?? null);
  return true;
}

/** The reader goes back to the end: the list gets rid of what was read far above. */
export function showNewest({ snapshot, firstShown }: OpenRoom) {
  const { messages } = snapshot.get();
  const shown = messages.length - placeOf(messages, firstShown.get());
  if (shown > 3 * SHOWN_AT_ONCE) firstShown.set(firstToShow(messages));
}

/** Has a message drawn that stands further up. */
export function showFrom({ snapshot, firstShown }: OpenRoom, id: string) {
  const { messages } = snapshot.get();
  const target = messages.findIndex((message) => message.id === id);
  if (target >= 0 && target < placeOf(messages, firstShown.get())) {
    firstShown.set(messages[target - SHOWN_AT_ONCE]?.id ?? null);
  }
}
