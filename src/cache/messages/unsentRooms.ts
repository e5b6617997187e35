/*
 * Keeps a user's undelivered room messages in one file per user and room. saveUnsentMessages cuts
 * a room's record down to them, and restoreUnsentMessages brings them back, either by merging them
 * into the room's file or by moving the saved file into its place. The functions at the end go
 * through the whole folder to delete files of one owner and recordings that are no longer needed.
 */
import { deleteUnusedRecordings } from '@/cache/roomRecordings';
import { storedJson } from '@/cache/storedJson';
import { isRecord } from '@/lib/isRecord';
import { stableFileName } from '@/lib/stableFileName';
import { documentFolder, listFolder, moveFile, removeFile } from '@/platform/files/fileSystem';
import { readJson, writeSafely } from '@/platform/files/safeFiles';

/** Unsent messages to friends are kept here while their author is signed out. */
const FOLDER = `${documentFolder}duriv-room-unsent/`;

/**
 * The line break keeps the ids apart: 'a' with 'bc' and 'ab' with 'c' give different names.
 */
const unsentFile = (ownerId: string, roomId: string) =>
  `${FOLDER}${stableFileName(`${ownerId}\n${roomId}`)}.json`;

type Room = Readonly<Record<string, unknown>>;

const roomOf = (record: unknown) => (isRecord(record) && isRecord(record.room) ? record.room : null);

/**
 * A message without a `delivery` record doesn't count as unsent, but one whose delivery has no
 * status does.
 */
const isUnsent = (message: unknown) =>
  isRecord(message) && isRecord(message.delivery) && message.delivery.status !== 'accepted';

/**
 * Null stands for an unusable record as well as for a room with nothing unsent.
 */
export function unsentMessagesIn(record: unknown): { ownerId: string; messages: readonly unknown[] } | null {
  const room = roomOf(record);
  if (!Array.isArray(room?.messages) || typeof room.cacheOwnerId !== 'string') return null;
  const messages = room.messages.filter(isUnsent);
  return messages.length ? { ownerId: room.cacheOwnerId, messages } : null;
}

const idOf = (message: unknown) => (isRecord(message) ? message.id : undefined);

/**
 * Compares by id, so a second restore adds nothing. Missing messages go to the end, whatever their
 * time.
 */
function withMissing(room: Room, messages: readonly unknown[]): Room {
  const existing = Array.isArray(room.messages) ? room.messages : [];
  const ids = new Set(existing.map(idOf));
  const missing = messages.filter((message) => !ids.has(idOf(message)));
  return missing.length ? { ...room, messages: [...existing, ...missing] } : room;
}

export async function saveUnsentMessages(record: unknown): Promise<void> {
  const unsent = unsentMessagesIn(record);
  if (!unsent || !isRecord(record)) return;
  const { ownerId, messages } = unsent;
  // Replaces the whole room, so its delivered messages aren't stored. The shape stays the one that
  // unsentMessagesIn reads.
  const json = storedJson({ ...record, room: { cacheOwnerId: ownerId, messages } });
  await writeSafely(unsentFile(ownerId, String(record.id)), json);
}

export async function restoreUnsentMessages(
  ownerId: string,
  roomId: string,
  roomFile: string,
): Promise<void> {
  const file = unsentFile(ownerId, roomId);
  const unsent = unsentMessagesIn(await readJson(file));
  if (!unsent) return;
  const record = await readJson(roomFile);
  const room = roomOf(record);
  if (isRecord(record) && room?.cacheOwnerId === ownerId) {
    await writeSafely(roomFile, storedJson({ ...record, room: withMissing(room, unsent.messages) }));
    // Comes after the write: if the app stops between the two, the messages are still in this
    // file, and the next restore finds their ids and adds no duplicates.
    await removeFile(file);
    return;
  }
  // The room was last used by another account, whose unsent messages are kept, too.
  await saveUnsentMessages(record);
  await moveFile(file, roomFile).catch(() => {});
}

export const unsentFiles = async () =>
  (await listFolder(FOLDER).catch(() => [])).map((name) => FOLDER + name);

/** Deletes all recordings that no message in `FOLDER` needs. */
export async function keepOnlyUnsentRecordings(): Promise<void> {
  const records = await Promise.all((await unsentFiles()).map(readJson));
  await deleteUnusedRecordings(JSON.stringify(records));
}

/** For users who sign out themselves, which also gives up their unsent messages. */
export async function deleteUnsentMessages(ownerId: string): Promise<void> {
  for (const uri of await unsentFiles()) {
    // The owner is read from the content, since the file name mixes owner and room.
    if (unsentMessagesIn(await readJson(uri))?.ownerId === ownerId) await removeFile(uri);
  }
  // Must follow the loop, because recordings count as needed while a file in the folder mentions
  // them.
  await keepOnlyUnsentRecordings();
}
