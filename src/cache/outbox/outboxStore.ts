import { useEffect, useMemo } from 'react';
import { storedJson } from '@/cache/storedJson';
import { withEntry } from '@/lib/changedCopies';
import { ignoreFailure } from '@/lib/faults';
import { createQueue } from '@/lib/queue';
import { createStore, type Store } from '@/lib/store';
import { readLongText, removeLongTexts, writeLongText } from '@/platform/files/longTexts';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { releaseRowFiles, sweepRowFiles } from './outboxFiles';
import { isOutboxRow, type OutboxRow } from './outboxRow';

export type { OutboxRow } from './outboxRow';

const KEY_PREFIX = 'duriv:message-outbox:';

type Rows = readonly OutboxRow[];
/** A shared empty list, so that empty outboxes don't cause renders. */
const NONE: Rows = [];
type OutboxState = {
  items: Rows;
  ready: boolean;
  error: unknown;
};
export type Outbox = {
  state: Store<OutboxState>;
  /** Resolves when the new list is stored. Until then, and if storing fails, the old list stays. */
  update(change: (items: Rows) => Rows): Promise<Rows>;
  close(): Promise<void>;
};

const outboxes = new Map<string, Outbox>();
/** The first unsent message of each outbox that has any. */
const unsent = createStore<ReadonlyMap<string, OutboxRow>>(new Map());
let cleared: Promise<void> = Promise.resolve();

async function save(key: string, items: Rows): Promise<void> {
  if (items.length) await writeLongText(key, storedJson(items));
  else await removeLongTexts([key]);
}

function parseRows(text: string): { items: OutboxRow[]; whole: boolean } {
  try {
    const stored: unknown = JSON.parse(text);
    if (!Array.isArray(stored)) return { items: [], whole: false };
    const items = stored.filter(isOutboxRow);
    return { items, whole: items.length === stored.length };
  } catch {
    return { items: [], whole: false };
  }
}

async function load(key: string): Promise<Rows> {
  const text = (await readLongText(key)) ?? '[]';
  const { items, whole } = parseRows(text);
  // Messages that can't be parsed are stored under another key instead of being deleted, because a user wrote
  // them.
  if (!whole) await writeLongText(`${key}:unreadable:${Date.now()}`, text);

  // The app ended while the message was being sent, so it isn't known whether it arrived.
  const isInterrupted = ({ status }: OutboxRow) => status === 'sending';
  const settled = items.map((row) => (isInterrupted(row) ? { ...row, status: 'unconfirmed' as const } : row));
  if (items.some(isInterrupted) || !whole) await save(key, settled);
  return settled;
}

/** If `key` is null, messages are only kept in memory. */
export function createOutbox(key: string | null): Outbox {
  const state = createStore<OutboxState>({ items: NONE, ready: key === null, error: null });
  const inTurn = createQueue();
  let closed = false;

  async function start() {
    if (key === null || closed || state.get().ready) return;
    await cleared;
    try {
      const items = await load(key);
      state.set({ items: items.length ? items : NONE, ready: true, error: null });
    } catch (error) {
      state.set({ items: NONE, ready: false, error });
    }
  }
  inTurn(start);

  function show(before: Rows, items: Rows): Rows {
    if (items !== state.get().items) state.set({ items, ready: true, error: null });
    const left = new Set(items.map(({ id }) => id));
    for (const { id } of before) if (!left.has(id)) releaseRowFiles(id);
    return items;
  }

  return {
    state,
    update: (change) =>
      inTurn(async () => {
        await start();
        const { items, ready, error } = state.get();
        if (closed || !ready) throw error ?? new Error('The outbox is closed');
        const changed = change(items);
        if (key !== null && changed !== items) await save(key, changed);
        return show(items, changed);
      }),
    close() {
      closed = true;
      return inTurn(async () => state.set({ items: NONE, ready: false, error: null }));
    },
  };
}

const storedKeys = async () =>
  (await keyValueStorage.getAllKeys()).filter((key) => key.startsWith(KEY_PREFIX));

const outboxTexts = async () => Promise.all((await storedKeys()).map(readLongText));

const storedTexts = async () => (await outboxTexts()).join();

/** Excludes messages that are being edited. */
export async function storedMessageIds(): Promise<ReadonlySet<string>> {
  const rows = (await outboxTexts()).flatMap((text) => (text ? parseRows(text).items : []));
  return new Set(rows.flatMap(({ id, status }) => (status === 'editing' ? [] : id)));
}

const prefixOf = (ownerId: string) => `${KEY_PREFIX}${encodeURIComponent(ownerId)}:`;

export async function waitingConversations(ownerId: string): Promise<readonly string[]> {
  const prefix = prefixOf(ownerId);
  const names = (await storedKeys()).flatMap((key) =>
    key.startsWith(prefix) ? key.slice(prefix.length) : [],
  );
  // Keys of unparsable messages contain another colon.
  return names.filter((name) => !name.includes(':')).map(decodeURIComponent);
}

let swept = false;

export function openOutbox(ownerId: string, conversationId: string): Outbox {
  if (!swept) void sweepRowFiles(storedTexts);
  swept = true;
  const key = prefixOf(ownerId) + encodeURIComponent(conversationId);
  const known = outboxes.get(key);
  if (known) return known;
  const outbox = createOutbox(key);
  outboxes.set(key, outbox);
  outbox.state.subscribe(() => {
    const first = outbox.state.get().items.find(({ status }) => status !== 'sending');
    if (first !== unsent.get().get(key)) unsent.set(withEntry(unsent.get(), key, first ?? null));
  });
  return outbox;
}

/** The first unsent message of each conversation that has any. */
export function unsentMessages(ownerId: string, all = unsent.get()): ReadonlyMap<string, OutboxRow> {
  const prefix = prefixOf(ownerId);
  const own = [...all].flatMap(([key, row]): [string, OutboxRow][] =>
    key.startsWith(prefix) ? [[decodeURIComponent(key.slice(prefix.length)), row]] : [],
  );
  // Messages that a running reply has received are stored under other names.
  return new Map(own.filter(([id]) => !id.includes(':')));
}

export function useUnsentMessages(ownerId: string): ReadonlyMap<string, OutboxRow> {
  const all = unsent.use();
  useEffect(() => {
    const open = (ids: readonly string[]) => {
      for (const id of ids) openOutbox(ownerId, id);
    };
    waitingConversations(ownerId).then(open).catch(ignoreFailure);
  }, [ownerId]);
  return useMemo(() => unsentMessages(ownerId, all), [ownerId, all]);
}

/** Messages of other users stay. Never fails. */
export function clearMessageOutboxes(ownerId: string): Promise<void> {
  const isTheirs = (key: string) => key.startsWith(prefixOf(ownerId));
  const theirs = [...outboxes].filter(([key]) => isTheirs(key));
  const closing = theirs.map(([, outbox]) => outbox.close());
  for (const [key] of theirs) outboxes.delete(key);
  cleared = cleared.then(async () => {
    await Promise.all(closing);
    const keys = await storedKeys().catch(() => []);
    await removeLongTexts(keys.filter(isTheirs)).catch(() => {});
    await sweepRowFiles(storedTexts, false);
  });
  return cleared;
}
