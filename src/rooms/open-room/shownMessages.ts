import type { RoomMessage } from '@/rooms/messages/roomRecords';
import type { OpenRoom } from './openRoom';

type Messages = readonly RoomMessage[];

/**
 * The list draws this many messages first, and as many more each time. Phones lay out everything above the
 * end before they show the list.
 */
export const SHOWN_AT_ONCE = 40;

/** Id of the first message to draw. Null draws all messages. */
export const firstToShow = (messages: Messages): string | null =>
  messages.length > SHOWN_AT_ONCE ? (messages.at(-SHOWN_AT_ONCE)?.id ?? null) : null;

const startIndex = (messages: Messages, first: string | null) =>
  first === null
    ? 0
    : Math.max(
        0,
        messages.findIndex(({ id }) => id === first),
      );

export const shownMessages = (messages: Messages, first: string | null): Messages => {
  const place = startIndex(messages, first);
  return place ? messages.slice(place) : messages;
};

export function showOlder({ snapshot, firstShownId }: OpenRoom): boolean {
  const { messages } = snapshot.get();
  const place = startIndex(messages, firstShownId.get());
  if (!place) return false;
  firstShownId.set(messages[place - SHOWN_AT_ONCE]?.id ?? null);
  return true;
}

/** Called when the reader returns to the end. Messages far above are no longer drawn. */
export function showNewest({ snapshot, firstShownId }: OpenRoom) {
  const { messages } = snapshot.get();
  const shown = messages.length - startIndex(messages, firstShownId.get());
  if (shown > 3 * SHOWN_AT_ONCE) firstShownId.set(firstToShow(messages));
}

export function showFrom({ snapshot, firstShownId }: OpenRoom, id: string) {
  const { messages } = snapshot.get();
  const target = messages.findIndex((message) => message.id === id);
  if (target >= 0 && target < startIndex(messages, firstShownId.get())) {
    firstShownId.set(messages[target - SHOWN_AT_ONCE]?.id ?? null);
  }
}
