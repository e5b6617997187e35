import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { openOutbox } from '@/cache/outbox/outboxStore';

/** A message that was sent into a running reply. It is sent again if the reply ends without reading it. */
type SteerRecord = {
  userId: string;
  conversationId: string;
  /** "held": still waits for the reply; "steered": the reply has read it; "returned": the reply ended before. */
  delivery: 'held' | 'steered' | 'returned';
  item: OutboxRow;
};

const records = new Map<string, SteerRecord>();
/** By message id. Kept outside the chat, which may be closed when the reply ends. */
export const steerRecords: ReadonlyMap<string, SteerRecord> = records;

type Owner = Pick<SteerRecord, 'userId' | 'conversationId'>;

/** Also stored on the device, because the reply may end while the app is closed. */
const storedSteers = ({ userId, conversationId }: Owner) => openOutbox(userId, `${conversationId}:in reply`);
const STORED_ID_PREFIX = 'in reply:';

export function rememberSteer(record: SteerRecord, { alsoOnDevice }: { alsoOnDevice: boolean }) {
  const { item } = record;
  records.set(item.id, record);
  if (!alsoOnDevice) return;
  const row = { ...item, id: STORED_ID_PREFIX + item.id };
  storedSteers(record)
    .update((rows) => [...rows.filter(({ id }) => id !== row.id), row])
    .catch(() => {});
}

export function forgetSteer(messageId: string) {
  const record = records.get(messageId);
  if (!record) return;
  records.delete(messageId);
  storedSteers(record)
    .update((rows) => {
      const others = rows.filter(({ id }) => id !== STORED_ID_PREFIX + messageId);
      return others.length < rows.length ? others : rows;
    })
    .catch(() => {});
}

export async function restoreSteers(owner: Owner): Promise<void> {
  const rows = await storedSteers(owner)
    // Changes nothing, but waits until the rows are loaded.
    .update((all) => all)
    .catch(() => []);
  for (const row of rows) {
    const item = { ...row, id: row.id.slice(STORED_ID_PREFIX.length) };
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

/** Messages that the user took back: late server answers must not show them again. */
export const withdrawnQueuedIds = recentIds();
/** Those that the server had lost by then. Taking them back again must not return their text a second time. */
export const withdrawnSteerIds = recentIds();

/** Messages that a reply ended without reading. */
export const returnedSteerIds = recentIds();

/** Removes and returns messages that a reply hasn't read. The caller has to send them. */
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
