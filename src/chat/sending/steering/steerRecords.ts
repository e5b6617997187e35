import type { OutboxRow } from '@/cache/outbox/outboxRow';

/** A message that went into a running reply, as it would be sent again if the reply gives it back. */
export type SteerRecord = {
  userId: string;
  conversationId: string;
  delivery: 'held' | 'steered' | 'returned';
  item: OutboxRow;
};

/** By message id, for as long as the app runs: the reply may end while its chat is closed. */
export const steerRecords = new Map<string, SteerRecord>();

const MOST_REMEMBERED = 200;

function recentIds() {
  const ids = new Set<string>();
  return {
    has: (id: string) => ids.has(id),
    add(id: string) {
      ids.add(id);
      const [oldest] = ids;
      if (ids.size > MOST_REMEMBERED && oldest !== undefined) ids.delete(oldest);
    },
  };
}

/** Messages that were taken back: a late answer of the server doesn't bring them into the transcript again. */
export const withdrawnQueuedIds = recentIds();
/** Those of them whose text the user has got back already. */
export const withdrawnSteerIds = recentIds();

/** The messages of a chat that its replies gave back. Whoever takes them has to send them. */
export function takeReturnedSteers(
  userId: string,
  conversationId: string,
  ids: readonly string[],
): OutboxRow[] {
  return ids.flatMap((id) => {
    const record = steerRecords.get(id);
    if (record?.userId !== userId || record.conversationId !== conversationId) return [];
    steerRecords.delete(id);
    return withdrawnSteerIds.has(id) ? [] : record.item;
  });
}
