import { timeOf } from '@/rooms/messages/deliveries';
import type { RoomMessage, RoomSnapshot } from '@/rooms/messages/roomRecords';

/** Consecutive messages, and the cursor to older ones. */
export type HistoryRange = Pick<RoomSnapshot, 'messages' | 'has_more' | 'before_cursor'>;

const isSaved = ({ delivery }: RoomMessage) => !delivery;

/** Leaves out the user's own messages that haven't been loaded from the server yet. */
export const savedHistory = (room: HistoryRange): HistoryRange => ({
  ...room,
  messages: room.messages.filter(isSaved),
});

/**
 * Puts older known messages above the newer ones if both lists overlap. If they don't, only the newer ones
 * remain.
 */
export function joinHistory(known: HistoryRange, newer: HistoryRange): HistoryRange {
  const [first] = newer.messages;
  const overlapStart = newer.has_more && first ? known.messages.findIndex(({ id }) => id === first.id) : -1;
  if (overlapStart < 1) return newer;
  // The server may return messages with the same time in another order.
  const ids = new Set(newer.messages.map(({ id }) => id));
  return {
    messages: [...known.messages.slice(0, overlapStart).filter(({ id }) => !ids.has(id)), ...newer.messages],
    has_more: known.has_more,
    before_cursor: known.before_cursor,
  };
}

/** Whether messages are missing between the known and the newer ones. */
export function leavesGap(known: HistoryRange, newer: HistoryRange): boolean {
  const [oldest, first] = [known.messages[0], newer.messages[0]];
  if (!newer.has_more || !oldest || !first || timeOf(oldest) >= timeOf(first)) return false;
  return !known.messages.some(({ id }) => id === first.id);
}

/** Adds a page of older messages above the newer ones. */
export function withOlder(newer: HistoryRange, older: HistoryRange): HistoryRange {
  const ids = new Set(newer.messages.map(({ id }) => id));
  return {
    messages: [...older.messages.filter(({ id }) => !ids.has(id)), ...newer.messages],
    has_more: older.has_more,
    before_cursor: older.before_cursor,
  };
}
