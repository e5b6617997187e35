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
const NO_ROWS: Rows = [];
type OutboxState = {
  items: Rows;
  ready: boolean;
  error: unknown;
};
/** The unsent messages of one chat. */
export type Outbox = {
  state: Store<OutboxState>;
  /** Resolves when the new list is stored. Until then, and if storing fails, the old list stays. */
  update(change: (items: Rows) => Rows): Promise<Rows>;
  close(): Promise<void>;
};

const outboxes = new Map<string, Outbox>();
/** The first unsent message of each outbox that has any. */
const firstUnsentRows = createStore<ReadonlyMap<string, OutboxRow>>(new Map());
let clearing: Promise<void> = Promise.resolve();

async function save(key: string, items: Rows): Promise<void> {
  if (items.length) await writeLongText(key, storedJson(items));
  else await removeLongTexts([key]);
}

function parseRows(text: string): { items: OutboxRow[]; isComplete: boolean } {
  try {
    const stored: unknown = JSON.parse(text);
    if (!Array.isArray(stored)) return { items: [], isComplete: false };
    const items = stored.filter(isOutboxRow);
    return { items, isComplete: items.length === stored.length };
  } catch {
    return { items: [], isComplete: false };
  }
}

async function load(key: string): Promise<Rows> {
  const text = (await readLongText(key)) ?? '[]';
  const { items, isComplete } = parseRows(text);
  // Messages that can't be parsed are stored under another key instead of being deleted, because a user wrote
  // them.
  if (!isComplete) await writeLongText(`${key}:unreadable:${Date.now()}`, text);

  // The app ended while the message was being sent, so it isn't known whether it arrived.
  const isInterrupted = ({ status }: OutboxRow) => status === 'sending';
  const restoredRows = items.map((row) =>
    isInterrupted(row) ? { ...row, status: 'unconfirmed' as const } : row,
  );
  if (items.some(isInterrupted) || !isComplete) await save(key, restoredRows);
  return restoredRows;
}

/** If `key` is null, messages are only kept in memory. */
export function createOutbox(key: string | null): Outbox {
  const state = createStore<OutboxState>({ items: NO_ROWS, ready: key === null, error: null });
  const runInTurn = createQueue();
  let closed = false;

  async function start() {
    if (key === null || closed || state.get().ready) return;
    await clearing;
    try {
      const items = await load(key);
      state.set({ items: items.length ? items : NO_ROWS, ready: true, error: null });
    } catch (error) {
      state.set({ items: NO_ROWS, ready: false, error });
    }
  }
  runInTurn(start);

  /** Shows the rows after they were stored, and deletes the files of removed ones. */
  function applyStored(before: Rows, items: Rows): Rows {
    if (items !== state.get().items) state.set({ items, ready: true, error: null });
    const remainingIds = new Set(items.map(({ id }) => id));
    for (const { id } of before) if (!remainingIds.has(id)) releaseRowFiles(id);
    return items;
  }

  return {
    state,
    update: (change) =>
      runInTurn(async () => {
        // Loads again if the first try has failed.
        await start();
        const { items, ready, error } = state.get();
        if (closed || !ready) throw error ?? new Error('The outbox is closed');
        const changed = change(items);
        if (key !== null && changed !== items) await save(key, changed);
        return applyStored(items, changed);
      }),
    close() {
      closed = true;
      return runInTurn(async () => state.set({ items: NO_ROWS, ready: false, error: null }));
    },
  };
}

const storedKeys = async () =>
  (await keyValueStorage.getAllKeys()).filter((key) => key.startsWith(KEY_PREFIX));

const outboxTexts = async () => Promise.all((await storedKeys()).map(readLongText));

/** All stored messages as one text, in which `sweepRowFiles` looks for the addresses of files. */
const allRowsAsText = async () => (await outboxTexts()).join();

const storedRows = async () => (await outboxTexts()).flatMap((text) => (text ? parseRows(text).items : []));

/** Excludes messages that are being edited. */
export const storedMessageIds = async (): Promise<ReadonlySet<string>> =>
  new Set((await storedRows()).flatMap(({ id, status }) => (status === 'editing' ? [] : id)));

/** Where a file couldn't be copied into the outbox, this is the picked file itself. */
export const storedMessageFiles = async (): Promise<readonly string[]> =>
  (await storedRows()).flatMap(({ files }) => files.map(({ uri }) => uri));

const prefixOf = (ownerId: string) => `${KEY_PREFIX}${encodeURIComponent(ownerId)}:`;

/**
 * The ids of conversations with unsent messages. Messages that a running reply has received are listed as
 * "ID:in reply".
 */
export async function waitingConversations(ownerId: string): Promise<readonly string[]> {
  const prefix = prefixOf(ownerId);
  const names = (await storedKeys()).flatMap((key) =>
    key.startsWith(prefix) ? key.slice(prefix.length) : [],
  );
  // Only keys of unparsable messages contain a colon that isn't encoded.
  return names.filter((name) => !name.includes(':')).map(decodeURIComponent);
}

let hasSwept = false;

export function openOutbox(ownerId: string, conversationId: string): Outbox {
  if (!hasSwept) void sweepRowFiles(allRowsAsText);
  hasSwept = true;
  const key = prefixOf(ownerId) + encodeURIComponent(conversationId);
  const opened = outboxes.get(key);
  if (opened) return opened;
  const outbox = createOutbox(key);
  outboxes.set(key, outbox);
  outbox.state.subscribe(() => {
    const first = outbox.state.get().items.find(({ status }) => status !== 'sending');
    if (first !== firstUnsentRows.get().get(key))
      firstUnsentRows.set(withEntry(firstUnsentRows.get(), key, first ?? null));
  });
  return outbox;
}

/** The first unsent message of each conversation that has any. */
export function unsentMessages(ownerId: string, all = firstUnsentRows.get()): ReadonlyMap<string, OutboxRow> {
  const prefix = prefixOf(ownerId);
  const ownRows = [...all].flatMap(([key, row]): [string, OutboxRow][] =>
    key.startsWith(prefix) ? [[decodeURIComponent(key.slice(prefix.length)), row]] : [],
  );
  // Leaves out messages that a running reply has received ("ID:in reply").
  return new Map(ownRows.filter(([id]) => !id.includes(':')));
}

export function useUnsentMessages(ownerId: string): ReadonlyMap<string, OutboxRow> {
  const all = firstUnsentRows.use();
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
  const isOwnKey = (key: string) => key.startsWith(prefixOf(ownerId));
  const ownOutboxes = [...outboxes].filter(([key]) => isOwnKey(key));
  const closing = ownOutboxes.map(([, outbox]) => outbox.close());
  for (const [key] of ownOutboxes) outboxes.delete(key);
  clearing = clearing.then(async () => {
    await Promise.all(closing);
    const keys = await storedKeys().catch(() => []);
    await removeLongTexts(keys.filter(isOwnKey)).catch(() => {});
    await sweepRowFiles(allRowsAsText, { keepsRecent: false });
  });
  return clearing;
}
