import { useCallback, useEffect } from 'react';
import { storedJson } from '@/cache/storedJson';
import { toggled } from '@/lib/changedCopies';
import { passOver } from '@/lib/faults';
import { createQueue } from '@/lib/queue';
import { createStore, type Store } from '@/lib/store';
import { readLongText, removeLongTexts, writeLongText } from '@/platform/files/longTexts';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { oneWindowAtATime, otherWindows, ownWindow } from '@/platform/storage/openWindows';
import { releaseRowFiles, sweepRowFiles } from './outboxFiles';
import { isOutboxRow, type OutboxRow } from './outboxRow';

export type { OutboxRow } from './outboxRow';

const KEY_PREFIX = 'duriv:message-outbox:';

type Rows = readonly OutboxRow[];
/** The same for every chat: that nothing waits is no news to whoever draws it. */
const NONE: Rows = [];
export type OutboxState = {
  items: Rows;
  ready: boolean;
  /** Why the waiting messages could not be loaded. */
  error: unknown;
};
export type Outbox = {
  state: Store<OutboxState>;
  /**
   * Answers when the new list is stored. Until then, and when that fails, the old one stands. What other windows of the
   * browser have sent, taken or edited since is considered.
   */
  update(change: (items: Rows) => Rows): Promise<Rows>;
  close(): Promise<void>;
};

const outboxes = new Map<string, Outbox>();
/** Keys of those with a message that isn't on its way. */
const unsent = createStore<ReadonlySet<string>>(new Set());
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

type Stored = {
  rows: Rows;
  /** Ids of those that another open window sends or edits just now: nobody else touches them. */
  elsewhere: ReadonlySet<string>;
  /** This window. */
  own: string | undefined;
};

async function readStored(key: string): Promise<Stored & { text: string; whole: boolean }> {
  const text = (await readLongText(key)) ?? '[]';
  const { items: rows, whole } = parseRows(text);
  const own = (await ownWindow()) || undefined;
  const open = await otherWindows();
  const isElsewhere = ({ status, window }: OutboxRow) =>
    (status === 'sending' || status === 'editing') && window !== undefined && open.has(window);
  const elsewhere = new Set(rows.filter(isElsewhere).map(({ id }) => id));
  return { rows, elsewhere, own, text, whole };
}

async function load(key: string): Promise<Rows> {
  const { rows, elsewhere, own, text, whole } = await readStored(key);
  // What can't be read is set aside, never thrown away: somebody wrote it.
  if (!whole) await writeLongText(`${key}:unreadable:${Date.now()}`, text);

  // The app ended in the middle of a send: nobody knows whether the message arrived.
  const isInterrupted = ({ id, status }: OutboxRow) => status === 'sending' && !elsewhere.has(id);
  const settled = rows.map((row) =>
    isInterrupted(row) ? { ...row, status: 'unconfirmed' as const, window: own } : row,
  );
  if (rows.some(isInterrupted) || !whole) await save(key, settled);
  return settled.filter(({ id }) => !elsewhere.has(id));
}

/** What is left of the messages in hand, as the window left them that changed them last. */
const newestOf = (items: Rows, { rows, elsewhere, own }: Stored): Rows => {
  const stored = new Map(rows.map((row) => [row.id, row]));
  const newest = items.flatMap((item) => {
    const row = stored.get(item.id);
    if (!row || elsewhere.has(item.id)) return [];
    const isSame = row.window === own || JSON.stringify(row) === JSON.stringify(item);
    return isSame ? item : row;
  });
  return newest.length === items.length && newest.every((row, place) => row === items[place])
    ? items
    : newest;
};

/** Without a key the messages live in memory only. */
export function createOutbox(key: string | null): Outbox {
  const state = createStore<OutboxState>({ items: NONE, ready: key === null, error: null });
  const inTurn = createQueue();
  let closed = false;

  async function start() {
    if (key === null || closed || state.get().ready) return;
    await cleared;
    try {
      const items = await oneWindowAtATime(key, () => load(key));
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

  async function changeStored(name: string, change: (items: Rows) => Rows): Promise<Rows> {
    const stored = await readStored(name);
    const before = newestOf(state.get().items, stored);
    const changed = change(before);
    if (changed === before) return show(before, before);
    const items = changed.flatMap((row) => {
      if (stored.elsewhere.has(row.id)) return [];
      return row.window === stored.own || before.includes(row) ? row : { ...row, window: stored.own };
    });
    // What else is stored waits in another window.
    const own = new Set([...before, ...items].map(({ id }) => id));
    await save(name, [...stored.rows.filter(({ id }) => !own.has(id)), ...items]);
    return show(before, items);
  }

  return {
    state,
    update: (change) =>
      inTurn(async () => {
        // Storage that did not answer may do so by now.
        await start();
        const { items, ready, error } = state.get();
        if (closed || !ready) throw error ?? new Error('The outbox is closed');
        if (key === null) return show(items, change(items));
        return oneWindowAtATime(key, () => changeStored(key, change));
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
  const known = outboxes.get(key);
  if (known) return known;
  const outbox = createOutbox(key);
  outboxes.set(key, outbox);
  outbox.state.subscribe(() => {
    const isUnsent = outbox.state.get().items.some(({ status }) => status !== 'sending');
    if (isUnsent !== unsent.get().has(key)) unsent.set(toggled(unsent.get(), key));
  });
  return outbox;
}

/** For the list of chats: tells of each whether something waits there that its user has sent. */
export function useUnsent(ownerId: string): (conversationId: string) => boolean {
  const keys = unsent.use();
  useEffect(() => {
    // What the last run of the app has left.
    const open = (ids: readonly string[]) => {
      for (const id of ids) openOutbox(ownerId, id);
    };
    waitingConversations(ownerId).then(open).catch(passOver);
  }, [ownerId]);
  return useCallback((id) => keys.has(prefixOf(ownerId) + encodeURIComponent(id)), [keys, ownerId]);
}

/** Leaves what waits in another window of the browser, where its user stays signed in. */
async function clearStored(key: string): Promise<void> {
  const open = await otherWindows();
  // What can't be read goes, too.
  const text = await readLongText(key).catch(() => null);
  const { items } = parseRows(text ?? '[]');
  await save(
    key,
    items.filter(({ window }) => window !== undefined && open.has(window)),
  );
}

/** Forgets what a user has waiting: they sign out. What others wrote waits on for them. Never fails. */
export function clearMessageOutboxes(ownerId: string): Promise<void> {
  const isTheirs = (key: string) => key.startsWith(prefixOf(ownerId));
  const theirs = [...outboxes].filter(([key]) => isTheirs(key));
  const closing = theirs.map(([, outbox]) => outbox.close());
  for (const [key] of theirs) outboxes.delete(key);
  cleared = cleared.then(async () => {
    await Promise.all(closing);
    const keys = await storedKeys().catch(() => []);
    await Promise.allSettled(
      keys.filter(isTheirs).map((key) => oneWindowAtATime(key, () => clearStored(key))),
    );
    await sweepRowFiles(storedTexts, false);
  });
  return cleared;
}
