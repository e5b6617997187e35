import { storedJson } from '@/cache/storedJson';
import { createQueue } from '@/lib/queue';
import { createStore, type Store } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { releaseRowFiles, sweepRowFiles } from './outboxFiles';
import { isOutboxRow, type OutboxRow } from './outboxRow';
import { readOutboxText, removeOutboxTexts, writeOutboxText } from './outboxTexts';

export type { OutboxRow } from './outboxRow';

const KEY_PREFIX = 'duriv:message-outbox:';

type Rows = readonly OutboxRow[];
export type OutboxState = {
  items: Rows;
  ready: boolean;
  /** Why the waiting messages could not be loaded. */
  error: unknown;
};
export type Outbox = {
  state: Store<OutboxState>;
  /** Answers when the new list is stored. Until then, and when that fails, the old one stands. */
  update(change: (items: Rows) => Rows): Promise<Rows>;
  /** Those that no other window of the browser has sent or taken since. */
  stillWaiting(): Promise<Rows>;
  close(): Promise<void>;
};

const outboxes = new Map<string, Outbox>();
let cleared: Promise<void> = Promise.resolve();

async function save(key: string, items: Rows): Promise<void> {
  if (items.length) await writeOutboxText(key, storedJson(items));
  else await removeOutboxTexts([key]);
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
  const text = await readOutboxText(key);
  if (!text) return [];
  const { items, whole } = parseRows(text);
  // What can't be read is set aside, never thrown away: somebody wrote it.
  if (!whole) await writeOutboxText(`${key}:unreadable:${Date.now()}`, text);

  // The app ended in the middle of a send: nobody knows whether the message arrived.
  const interrupted = items.some(({ status }) => status === 'sending');
  const settled = items.map((row) =>
    row.status === 'sending' ? { ...row, status: 'unconfirmed' as const } : row,
  );
  if (interrupted || !whole) await save(key, settled);
  return settled;
}

/** Without a key the messages live in memory only. */
export function createOutbox(key: string | null): Outbox {
  const state = createStore<OutboxState>({ items: [], ready: key === null, error: null });
  const inTurn = createQueue();
  /** Ids of all messages that have waited here. What else is stored comes from another window of the browser. */
  const known = new Set<string>();
  let closed = false;

  async function store(items: Rows) {
    if (key === null) return;
    for (const { id } of items) known.add(id);
    const stored = parseRows((await readOutboxText(key)) ?? '[]').items;
    await save(key, [...stored.filter(({ id }) => !known.has(id)), ...items]);
  }

  async function start() {
    if (key === null || closed || state.get().ready) return;
    await cleared;
    try {
      const items = await load(key);
      for (const { id } of items) known.add(id);
      state.set({ items, ready: true, error: null });
    } catch (error) {
      state.set({ items: [], ready: false, error });
    }
  }
  inTurn(start);

  return {
    state,
    update: (change) =>
      inTurn(async () => {
        // Storage that did not answer may do so by now.
        await start();
        const { items: before, ready, error } = state.get();
        if (closed || !ready) throw error ?? new Error('The outbox is closed');
        const items = change(before);
        if (items === before) return before;
        await store(items);
        state.set({ items, ready: true, error: null });
        const left = new Set(items.map(({ id }) => id));
        for (const { id } of before) if (!left.has(id)) releaseRowFiles(id);
        return items;
      }),
    stillWaiting: () =>
      inTurn(async () => {
        await start();
        const { items } = state.get();
        if (key === null) return items;
        const text = await readOutboxText(key);
        const stored = new Set(parseRows(text ?? '[]').items.map(({ id }) => id));
        return items.filter(({ id }) => stored.has(id));
      }),
    close() {
      closed = true;
      return inTurn(async () => state.set({ items: [], ready: false, error: null }));
    },
  };
}

const storedKeys = async () =>
  (await keyValueStorage.getAllKeys()).filter((key) => key.startsWith(KEY_PREFIX));

const outboxTexts = async () => Promise.all((await storedKeys()).map(readOutboxText));

const storedTexts = async () => (await outboxTexts()).join();

/** The messages of all chats that are out of the composer. */
export async function storedMessageIds(): Promise<ReadonlySet<string>> {
  const rows = (await outboxTexts()).flatMap((text) => (text ? parseRows(text).items : []));
  return new Set(rows.flatMap(({ id, status }) => (status === 'editing' ? [] : id)));
}

const prefixOf = (ownerId: string) => `${KEY_PREFIX}${encodeURIComponent(ownerId)}:`;

/** Where messages of the user wait. */
export async function waitingConversations(ownerId: string): Promise<readonly string[]> {
  const prefix = prefixOf(ownerId);
  const names = (await storedKeys()).flatMap((key) =>
    key.startsWith(prefix) ? key.slice(prefix.length) : [],
  );
  // What could not be read is set aside under a longer name.
  return names.filter((name) => !name.includes(':')).map(decodeURIComponent);
}

let swept = false;

/** The waiting messages of one user in one chat. All who ask share them. */
export function openOutbox(ownerId: string, conversationId: string): Outbox {
  if (!swept) void sweepRowFiles(storedTexts);
  swept = true;
  const key = prefixOf(ownerId) + encodeURIComponent(conversationId);
  const outbox = outboxes.get(key) ?? createOutbox(key);
  outboxes.set(key, outbox);
  return outbox;
}

/** Forgets what a user has waiting: they sign out. What others wrote waits on for them. Never fails. */
export function clearMessageOutboxes(ownerId: string): Promise<void> {
  const isTheirs = (key: string) => key.startsWith(prefixOf(ownerId));
  const theirs = [...outboxes].filter(([key]) => isTheirs(key));
  const closing = theirs.map(([, outbox]) => outbox.close());
  for (const [key] of theirs) outboxes.delete(key);
  cleared = cleared.then(async () => {
    await Promise.all(closing);
    await storedKeys()
      .then((keys) => removeOutboxTexts(keys.filter(isTheirs)))
      .catch(() => {});
    await sweepRowFiles(storedTexts, false);
  });
  return cleared;
}
