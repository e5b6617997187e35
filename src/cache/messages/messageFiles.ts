/*
 * Stores chat messages on the device, for an AI chat in two files: its newest page and, when
 * given, its complete history. Reading merges the two, with the page taking precedence, and marks
 * a gap if messages between them are missing. Reading and writing both go through the same reduced
 * copies, which are remembered by message object. Reads in progress are listed too, so that equal
 * reads share one promise and a deletion can void them. A room has a single file.
 */
import { isForgottenChat } from '@/cache/forgottenChats';
import { isIncognitoChat } from '@/cache/incognitoChats';
import { isRecord } from '@/lib/isRecord';
import {
  clearFolder,
  completePath,
  finishWriting,
  latestPath,
  readRecord,
  readRoomRecord,
  removeRecord,
  roomPath,
  writeRecord,
} from './chatFolder';
import {
  HISTORY_PAGE_SIZE,
  type HistoryMessage,
  leavesGap,
  mergeAcrossGap,
  mergeNewestMessagePage,
} from './historyPages';
import { sanitizeCompleteMessageHistory } from './persistedCopies';
import { keepOnlyUnsentRecordings } from './unsentRooms';

type CachedRoom = { room: Readonly<Record<string, unknown>>; updatedAt: number };

type History = readonly HistoryMessage[];

/**
 * Reads in progress. A read that is no longer listed when it ends returns nothing, because the chat was
 * deleted meanwhile.
 */
const runningReads = new Map<string, Promise<History>>();
const readKey = (id: string, latestOnly: boolean) => `${latestOnly ? 'latest' : 'all'}:${id}`;

/**
 * Copies of messages without what isn't stored, by message. A growing history is written again and again, but its
 * messages are immutable.
 */
let copiesByMessage = new WeakMap<object, HistoryMessage>();

function copiesToStore(messages: readonly unknown[]): HistoryMessage[] {
  return messages.filter(isRecord).flatMap((message) => {
    const cached = copiesByMessage.get(message);
    if (cached) return [cached];
    const copies = sanitizeCompleteMessageHistory([message]);
    // A copy is also listed as its own copy, so messages that were read from a file and are
    // written again aren't reduced a second time.
    for (const copy of copies) copiesByMessage.set(message, copy).set(copy, copy);
    return copies;
  });
}

export function readCachedAiMessages(
  id: string,
  { latestOnly = false }: { latestOnly?: boolean } = {},
): Promise<History> {
  if (!id) return Promise.resolve([]);
  const key = readKey(id, latestOnly);
  const running = runningReads.get(key);
  if (running) return running;

  const read: Promise<History> = readMessages(id, latestOnly).then((messages) => {
    // Comparing the promise, not just the key, also covers a chat that was deleted and is being
    // read anew: the key is listed again, but with another promise.
    if (runningReads.get(key) !== read) return [];
    runningReads.delete(key);
    return messages;
  });
  runningReads.set(key, read);
  return read;
}

async function readMessages(id: string, latestOnly: boolean): Promise<History> {
  const latest = await readRecord(latestPath(id), id);
  // Null means that there is no usable page, while an empty list is a page without messages.
  const newest = Array.isArray(latest?.messages)
    ? copiesToStore(latest.messages.slice(-HISTORY_PAGE_SIZE))
    : null;
  if (latestOnly) return newest ?? [];
  const complete = await readRecord(completePath(id), id);
  const all = Array.isArray(complete?.messages) ? copiesToStore(complete.messages) : [];
  if (!newest) return all;
  // An unknown value counts as true, because false would let the page replace the complete
  // history.
  const hasMore = latest?.hasMore !== false;
  // If the complete history ends at m10 and the page begins at m31, m31 gets the mark `after_gap`.
  // If m31 is in both, the page replaces everything from there on.
  return leavesGap(all, newest, hasMore)
    ? mergeAcrossGap(all, newest)
    : mergeNewestMessagePage(all, newest, hasMore);
}

/**
 * Stores the newest page, and also the whole history if `complete` is true. Resolves when this change is
 * stored.
 */
export async function writeCachedAiMessages(
  id: string,
  messages: History,
  { hasMore, complete = false }: { hasMore?: boolean; complete?: boolean } = {},
): Promise<void> {
  if (!id || isIncognitoChat(id) || isForgottenChat(id)) return;
  // Every new chat would leave two files, even if nothing is ever said in it.
  if (complete && !messages.length) return deleteCachedAiMessages(id);
  const hasOlder = hasMore !== false || messages.length > HISTORY_PAGE_SIZE;
  // A history with a gap isn't stored as complete; then just the page is written.
  await Promise.all([
    writeRecord(latestPath(id), id, { source: messages, variant: hasOlder }, () => ({
      updatedAt: Date.now(),
      messages: copiesToStore(messages.slice(-HISTORY_PAGE_SIZE)),
      hasMore: hasOlder,
    })),
    complete &&
      !messages.some((message) => message.after_gap) &&
      writeRecord(completePath(id), id, { source: messages }, () => ({
        updatedAt: Date.now(),
        messages: copiesToStore(messages),
      })),
  ]);
}

export async function deleteCachedAiMessages(id: string): Promise<void> {
  if (!id) return;
  // The reads are taken off the list first, because one that ends during the removal would
  // otherwise return messages of the deleted chat.
  runningReads.delete(readKey(id, true));
  runningReads.delete(readKey(id, false));
  await Promise.all([removeRecord(completePath(id)), removeRecord(latestPath(id))]);
}

/**
 * A record without a room, or whose time isn't a number, counts as absent.
 */
export async function readCachedRoom(id: string, ownerId: string): Promise<CachedRoom | null> {
  const record = id ? await readRoomRecord(id, ownerId) : null;
  return isRecord(record?.room) && typeof record.updatedAt === 'number'
    ? { room: record.room, updatedAt: record.updatedAt }
    : null;
}

export async function writeCachedRoom(id: string, { room, updatedAt }: CachedRoom): Promise<void> {
  if (!id) return;
  await writeRecord(roomPath(id), id, { source: room, variant: updatedAt }, () => ({ updatedAt, room }));
}

export const finishWritingCachedRoom = (id: string): Promise<void> => finishWriting(roomPath(id));

/** Unsent messages are kept for their author. */
export async function clearLocalChatStore(): Promise<void> {
  runningReads.clear();
  // A WeakMap can't be emptied, so a new one takes its place.
  copiesByMessage = new WeakMap();
  await clearFolder();
  await keepOnlyUnsentRecordings();
}
