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

const startIndex = (messages: Messages, firstId: string | null) =>
  Math.max(
    0,
    messages.findIndex(({ id }) => id === firstId),
  );

export const shownMessages = (messages: Messages, firstId: string | null): Messages => {
  const start = startIndex(messages, firstId);
  return start ? messages.slice(start) : messages;
};

/** Null at the beginning, because an id would hide older messages that are loaded later. */
const idFurtherUp = (messages: Messages, index: number): string | null =>
  index > SHOWN_AT_ONCE ? (messages[index - SHOWN_AT_ONCE]?.id ?? null) : null;

/** Returns false if all loaded messages are already drawn. */
export function showOlder({ snapshot, firstShownId, scroll }: OpenRoom): boolean {
  const { messages } = snapshot.get();
  const start = startIndex(messages, firstShownId.get());
  if (!start) {
    // With an id, the older messages that are loaded next would stay hidden.
    firstShownId.set(null);
    return false;
  }
  scroll.contentBeforeOlder = scroll.content;
  firstShownId.set(idFurtherUp(messages, start));
  return true;
}

/** Called when the reader returns to the end. Messages far above are no longer drawn. */
export function showNewest({ snapshot, firstShownId }: OpenRoom) {
  const { messages } = snapshot.get();
  const shownCount = messages.length - startIndex(messages, firstShownId.get());
  if (shownCount > 3 * SHOWN_AT_ONCE) firstShownId.set(firstToShow(messages));
}

/** Makes sure that the message with this id is drawn, with others above it. */
export function showFrom({ snapshot, firstShownId }: OpenRoom, id: string) {
  const { messages } = snapshot.get();
  const index = messages.findIndex((message) => message.id === id);
  if (index >= 0 && index < startIndex(messages, firstShownId.get())) {
    firstShownId.set(idFurtherUp(messages, index));
  }
}
