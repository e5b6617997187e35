import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { openOutbox } from '@/cache/outbox/outboxStore';

/** A message that went into a running reply, as it would be sent again if the reply gives it back. */
export type SteerRecord = {
  userId: string;
  conversationId: string;
  delivery: 'held' | 'steered' | 'returned';
  item: OutboxRow;
};

const records = new Map<string, SteerRecord>();
/** By message id: the reply may end while its chat is closed. */
export const steerRecords: ReadonlyMap<string, SteerRecord> = records;

type Owner = Pick<SteerRecord, 'userId' | 'conversationId'>;

/** The reply may also end while the app is closed. Its files stay with the message itself, which has its own id. */
const stored = ({ userId, conversationId }: Owner) => openOutbox(userId, `${conversationId}:in reply`);
const storedId = (id: string) => `in reply:${id}`;

export function rememberSteer(record: SteerRecord, isStored: boolean) {
  const { item } = record;
  records.set(item.id, record);
  if (!isStored) return;
  const row = { ...item, id: storedId(item.id) };
  stored(record)
    .update((rows) => [...rows.filter(({ id }) => id !== row.id), row])
    .catch(() => {});
}

export function forgetSteer(messageId: string) {
  const record = records.get(messageId);
  if (!record) return;
  records.delete(messageId);
  stored(record)
    .update((rows) => {
      const others = rows.filter(({ id }) => id !== storedId(messageId));
      return others.length < rows.length ? others : rows;
    })
    .catch(() => {});
}

/** What the last run of the app had sent into replies of a chat. Never fails. */
export async function restoreSteers(owner: Owner): Promise<void> {
  const rows = await stored(owner)
    .update((all) => all)
    .catch(() => []);
  for (const row of rows) {
    const item = { ...row, id: row.id.slice(storedId('').length) };
    if (!records.has(item.id)) records.set(item.id, { ...owner, delivery: 'held', item });
  }
}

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

/** Messages that a reply has given back since the app started. */
export const returnedSteerIds = recentIds();

/** The messages of a chat that its replies gave back. Whoever takes them has to send them. */
export function takeReturnedSteers(
  userId: string,
  conversationId: string,
  ids: readonly string[],
): OutboxRow[] {
  return ids.flatMap((id) => {
    const record = steerRecords.get(id);
    if (record?.userId !== userId || record.conversationId !== conversationId) return [];
    forgetSteer(id);
    returnedSteerIds.add(id);
    return withdrawnSteerIds.has(id) ? [] : record.item;
  });
}
