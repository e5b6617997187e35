import { computeTimeFlags } from '@/conversations/timeFlags';
import { memoize } from '@/lib/memoize';
import type { RoomMessage } from '@/rooms/messages/roomRecords';

/** The messages above which the time stands. Every row asks with every change: it is worked out once. */
export const timedMessages = memoize((messages: readonly RoomMessage[]): ReadonlySet<string> => {
  const flags = computeTimeFlags(messages.map(({ at }) => at));
  return new Set(messages.filter((_, place) => flags[place]).map(({ id }) => id));
});
