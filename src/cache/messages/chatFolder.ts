import { session } from '@/api/session/session';
import { storedJson } from '@/cache/storedJson';
import { isRecord } from '@/lib/isRecord';
import { stableFileName } from '@/lib/stableFileName';
import { documentFolder, listFolder, removeFile } from '@/platform/files/fileSystem';
import { readJson, removeTemporaryFiles } from '@/platform/files/safeFiles';
import { appState } from '@/platform/system/appState';
import { createFileQueue } from './fileQueue';
import type { HistoryMessage } from './historyPages';
import { restoreUnsentMessages, saveUnsentMessages, unsentFiles, unsentMessagesIn } from './unsentRooms';

const FOLDER = `${documentFolder}duriv-chat-cache/`;
const VERSION = 1;

/** One file contains either the newest page of a conversation, its whole history, or a room. */
export type ChatCacheRecord = {
  version: typeof VERSION;
  id: string;
  ownerId: string | null;
  updatedAt: number;
  messages?: readonly HistoryMessage[];
  hasMore?: boolean;
  room?: Readonly<Record<string, unknown>>;
};

type RecordContent = Omit<ChatCacheRecord, 'version' | 'id' | 'ownerId'>;

export const completePath = (id: string) => `${FOLDER}ai-${stableFileName(id)}.json`;
export const latestPath = (id: string) => `${FOLDER}ai-${stableFileName(id)}-latest.json`;
export const roomPath = (id: string) => `${FOLDER}room-${stableFileName(id)}.json`;

const queue = createFileQueue();
/** The object from which each file was last written: the same object needn't be written again. */
const writtenFrom = new Map<string, { source: WeakRef<object>; variant: unknown; written: Promise<void> }>();

/** All operations wait until leftovers and the files of the previous account are deleted. */
let ready: Promise<void> | null = null;
/** Increases when the folder is cleared: operations that started earlier have no effect. */
let generation = 0;

// Android suspends timers in the background, so pending writes start now.
appState.subscribe((phase) => {
  if (phase !== 'active') queue.flush();
});

function folderReady(): Promise<void> {
  ready ??= removeTemporaryFiles(FOLDER);
  return ready;
}

export async function readRecord(uri: string, id: string): Promise<Record<string, unknown> | null> {
  const startedIn = generation;
  await folderReady();
  const record = await queue.read(uri, () => readJson(uri));
  if (!isRecord(record) || record.version !== VERSION || record.id !== id) return null;
  return record.ownerId === session.getUserId() && generation === startedIn ? record : null;
}

/**
 * `getContent` runs when the write begins. `variant` is what the content depends on besides `source`. Nothing is
 * written if both are the same as in the last call.
 */
export function writeRecord(
  uri: string,
  id: string,
  { source, variant }: { source: object; variant?: unknown },
  getContent: () => RecordContent | Promise<RecordContent>,
): Promise<void> {
  const lastWrite = writtenFrom.get(uri);
  if (lastWrite && lastWrite.source.deref() === source && lastWrite.variant === variant)
    return lastWrite.written;

  const startedIn = generation;
  const ownerId = session.getUserId();
  const written = folderReady().then(async () => {
    if (generation !== startedIn) return;
    // This may still run while the folder is being cleared: `clearFolder` waits for this write and then saves
    // the unsent messages.
    await queue.write(uri, async () =>
      storedJson({ version: VERSION, id, ownerId, ...(await getContent()) }),
    );
  });
  const entry = { source: new WeakRef(source), variant, written };
  writtenFrom.set(uri, entry);
  written.catch(() => {
    if (writtenFrom.get(uri) === entry) writtenFrom.delete(uri);
  });
  return written;
}

/** Includes messages that weren't sent before their author signed out. */
export async function readRoomRecord(id: string, ownerId: string): Promise<Record<string, unknown> | null> {
  const uri = roomPath(id);
  await folderReady();
  await queue.read(uri, () => restoreUnsentMessages(ownerId, id, uri));
  return readRecord(uri, id);
}

/** Resolves when everything that was to be written is on disk. */
export async function finishWriting(uri: string): Promise<void> {
  await folderReady();
  await queue.read(uri, async () => {});
}

export async function removeRecord(uri: string): Promise<void> {
  writtenFrom.delete(uri);
  await folderReady();
  await queue.remove(uri);
}

async function removeRoomFile(name: string) {
  await saveUnsentMessages(await readJson(FOLDER + name));
  await removeFile(FOLDER + name);
}

const isRoomFile = (name: string) => /^room-.*\.json$/.test(name);

export async function unsentRooms(ownerId: string): Promise<readonly string[]> {
  queue.flush();
  await queue.settled();
  const names = (await listFolder(FOLDER).catch(() => [])).filter(isRoomFile);
  // Messages set aside at sign-out return to their room's file only when their author opens the room.
  const rooms = [...names.map((name) => FOLDER + name), ...(await unsentFiles())];
  const records = await Promise.all(rooms.map(readJson));
  const unsent = records.filter((record) => unsentMessagesIn(record)?.ownerId === ownerId);
  return [...new Set(unsent.flatMap((record) => (isRecord(record) ? String(record.id) : [])))];
}

async function removeFiles() {
  const names = await listFolder(FOLDER).catch(() => []);
  const rooms = names.filter(isRoomFile);
  const otherFiles = names.filter((name) => !rooms.includes(name));
  // Deleted first, to make room on a full device for saving the unsent messages.
  await Promise.all(otherFiles.map((name) => removeFile(FOLDER + name)));
  await Promise.all(rooms.map(removeRoomFile));
}

/** Keeps messages that the server doesn't have yet. */
export function clearFolder(): Promise<void> {
  generation += 1;
  writtenFrom.clear();
  queue.flush();
  const deletion = queue.settled().then(removeFiles);
  ready = deletion.catch(() => {});
  return deletion;
}
