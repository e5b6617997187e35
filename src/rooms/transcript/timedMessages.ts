import { computeTimeFlags } from '@/conversations/timeFlags';
import { memoize } from '@/lib/memoize';
import type { RoomMessage } from '@/rooms/messages/roomRecords';

/** Ids of the messages above which the time is shown. */
export const timedMessages = memoize((messages: readonly RoomMessage[]): ReadonlySet<string> => {
  const flags = computeTimeFlags(messages.map(({ at }) => at));
  return new Set(messages.filter((_, index) => flags[index]).map(({ id }) => id));
});
