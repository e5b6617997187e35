import { readJson, sweepUnfinished } from '@/cache/safeFiles';
import { stableFileName } from '@/cache/stableFileName';
import { storedJson } from '@/cache/storedJson';
import { isRecord } from '@/lib/isRecord';
import { documentFolder, removeFile } from '@/platform/files/fileSystem';
import { appState } from '@/platform/system/appState';
import { createFileQueue } from './fileQueue';
import type { HistoryMessage } from './historyPages';

const FOLDER = `${documentFolder}duriv-chat-cache/`;
const VERSION = 1;

/** One file: the newest page or the complete history of a conversation, or a room. */
export type ChatCacheRecord = {
  version: typeof VERSION;
  id: string;
  updatedAt: number;
  messages?: readonly HistoryMessage[];
  /** Older messages exist. */
  hasMore?: boolean;
  room?: Readonly<Record<string, unknown>>;
};

export const completePath = (id: string) => `${FOLDER}ai-${stableFileName(id)}.json`;
export const latestPath = (id: string) => `${FOLDER}ai-${stableFileName(id)}-latest.json`;
export const roomPath = (id: string) => `${FOLDER}room-${stableFileName(id)}.json`;

const queue = createFileQueue();
/** What each file was last written from: the same again need not be written. */
const writtenFrom = new Map<string, { source: WeakRef<object>; variant: unknown; done: Promise<void> }>();

/** Leftovers are cleared up, or the files of the account before are gone: everything waits for that. */
let ready: Promise<void> | null = null;
/** Raised when everything is cleared: what was asked for before must have no effect after. */
let generation = 0;

// A suspended app gets no timers: what waits for its second is written before.
appState.subscribe((phase) => {
  if (phase !== 'active') queue.flush();
});

function folderReady(): Promise<void> {
  ready ??= sweepUnfinished(FOLDER);
  return ready;
}

/** The record of a file, when it is one of ours and about this id. */
export async function readRecord(uri: string, id: string): Promise<Record<string, unknown> | null> {
  const startedIn = generation;
  await folderReady();
  const record = await queue.read(uri, () => readJson(uri));
  const isOurs = isRecord(record) && record.version === VERSION && record.id === id;
  return isOurs && generation === startedIn ? record : null;
}

/**
 * Stores what `make` gives when the file's turn comes. `source` and `variant` tell whether that would be the
 * same as the last time.
 */
export function writeRecord(
  uri: string,
  id: string,
  source: object,
  variant: unknown,
  make: () => Omit<ChatCacheRecord, 'version' | 'id'>,
): Promise<void> {
  const last = writtenFrom.get(uri);
  if (last && last.source.deref() === source && last.variant === variant) return last.done;

  const startedIn = generation;
  const done = folderReady().then(() =>
    queue.write(uri, () =>
      generation === startedIn ? storedJson({ version: VERSION, id, ...make() }) : null,
    ),
  );
  const entry = { source: new WeakRef(source), variant, done };
  writtenFrom.set(uri, entry);
  done.catch(() => {
    if (writtenFrom.get(uri) === entry) writtenFrom.delete(uri);
  });
  return done;
}

/** Writes what waits for its second. */
export async function writeOutRecord(uri: string): Promise<void> {
  await folderReady();
  await queue.read(uri, async () => {});
}

export async function removeRecord(uri: string): Promise<void> {
  writtenFrom.delete(uri);
  await folderReady();
  await queue.remove(uri);
}

export function clearFolder(): Promise<void> {
  generation += 1;
  writtenFrom.clear();
  queue.flush();
  const gone = queue.settled().then(() => removeFile(FOLDER));
  ready = gone.catch(() => {});
  return gone;
}
