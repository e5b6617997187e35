import { session } from '@/api/session/session';
import { storedJson } from '@/cache/storedJson';
import { isRecord } from '@/lib/isRecord';
import { stableFileName } from '@/lib/stableFileName';
import { documentFolder, listFolder, removeFile } from '@/platform/files/fileSystem';
import { readJson, sweepUnfinished } from '@/platform/files/safeFiles';
import { appState } from '@/platform/system/appState';
import { createFileQueue } from './fileQueue';
import type { HistoryMessage } from './historyPages';
import { bringUnsentBack, setUnsentAside, unsentFiles, unsentOf } from './unsentRooms';

const FOLDER = `${documentFolder}duriv-chat-cache/`;
const VERSION = 1;

/** One file: the newest page or the complete history of a conversation, or a room. */
export type ChatCacheRecord = {
  version: typeof VERSION;
  id: string;
  /** Missing in those of earlier versions. */
  ownerId?: string | null;
  updatedAt: number;
  messages?: readonly HistoryMessage[];
  /** Older messages exist. */
  hasMore?: boolean;
  room?: Readonly<Record<string, unknown>>;
};

type RecordContent = Omit<ChatCacheRecord, 'version' | 'id' | 'ownerId'>;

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

/** The record of a file, when it is about this id and the user's own. */
export async function readRecord(uri: string, id: string): Promise<Record<string, unknown> | null> {
  const startedIn = generation;
  await folderReady();
  const record = await queue.read(uri, () => readJson(uri));
  if (!isRecord(record) || record.version !== VERSION || record.id !== id) return null;
  const ownerId = session.getUserId();
  return (record.ownerId ?? ownerId) === ownerId && generation === startedIn ? record : null;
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
  make: () => RecordContent | Promise<RecordContent>,
): Promise<void> {
  const last = writtenFrom.get(uri);
  if (last && last.source.deref() === source && last.variant === variant) return last.done;

  const startedIn = generation;
  const ownerId = session.getUserId();
  const done = folderReady().then(async () => {
    if (generation !== startedIn) return;
    // Whoever clears everything waits for it, and sets aside what it holds of unsent messages.
    await queue.write(uri, async () => storedJson({ version: VERSION, id, ownerId, ...(await make()) }));
  });
  const entry = { source: new WeakRef(source), variant, done };
  writtenFrom.set(uri, entry);
  done.catch(() => {
    if (writtenFrom.get(uri) === entry) writtenFrom.delete(uri);
  });
  return done;
}

/** With what has waited in the room since its owner was signed in last. */
export async function readRoomRecord(id: string, ownerId: string): Promise<Record<string, unknown> | null> {
  const uri = roomPath(id);
  await folderReady();
  await queue.read(uri, () => bringUnsentBack(ownerId, id, uri));
  return readRecord(uri, id);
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

async function removeRoomFile(name: string) {
  await setUnsentAside(await readJson(FOLDER + name));
  await removeFile(FOLDER + name);
}

const isRoomFile = (name: string) => /^room-.*\.json$/.test(name);

/** Ids of the rooms in which somebody wrote what the server doesn't have yet. */
export async function unsentRooms(ownerId: string): Promise<readonly string[]> {
  queue.flush();
  await queue.settled();
  const names = (await listFolder(FOLDER).catch(() => [])).filter(isRoomFile);
  // Since their author signed in again, they may not have opened the room.
  const rooms = [...names.map((name) => FOLDER + name), ...(await unsentFiles())];
  const records = await Promise.all(rooms.map(readJson));
  const unsent = records.filter((record) => unsentOf(record)?.ownerId === ownerId);
  return [...new Set(unsent.flatMap((record) => (isRecord(record) ? String(record.id) : [])))];
}

async function removeFiles() {
  const names = await listFolder(FOLDER).catch(() => []);
  const rooms = names.filter(isRoomFile);
  const rest = names.filter((name) => !rooms.includes(name));
  // First, so that also a full device has room for what is set aside.
  await Promise.all(rest.map((name) => removeFile(FOLDER + name)));
  await Promise.all(rooms.map(removeRoomFile));
}

/** Removes all that the server has, too. */
export function clearFolder(): Promise<void> {
  generation += 1;
  writtenFrom.clear();
  queue.flush();
  const gone = queue.settled().then(removeFiles);
  ready = gone.catch(() => {});
  return gone;
}
