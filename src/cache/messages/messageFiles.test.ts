/*
 * Runs the message cache against a file system and an app phase that the tests control, and checks
 * both what comes back and which files are left. `Date.now` is a clock that the tests move by
 * hand, because the pause between two writes is derived from it. Before each test the clock jumps
 * ahead and the store is cleared, so the same chat id can be used again.
 */
import { filesOnDisk, writeText } from '@test/platform/files/fileSystem';
import { setAppPhase } from '@test/platform/system/appState';
import { session } from '@/api/session/session';
import { forgetIncognitoChat, markIncognitoChat } from '@/cache/incognitoChats';
import type { HistoryMessage } from './historyPages';
import {
  clearLocalChatStore,
  deleteCachedAiMessages,
  readCachedAiMessages,
  readCachedRoom,
  writeCachedAiMessages,
  writeCachedRoom,
} from './messageFiles';
import { deleteUnsentMessages } from './unsentRooms';

const FOLDER = '/data/app/files/duriv-chat-cache';

const history = (count: number): HistoryMessage[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `m${index}`,
    is_user: index % 2 === 0,
    content: `text ${index}`,
    timestamp: 1_700_000_000 + index,
  }));

const idsOf = (messages: readonly HistoryMessage[]) => messages.map(({ id }) => id);
const storedNames = () => Object.keys(filesOnDisk()).map((path) => path.slice(FOLDER.length + 1));

let now = 1_700_000_000_000;
/**
 * Five seconds exceed the one-second gap between writes to a file, so a write that follows waits
 * just the minimum of 50 ms.
 */
const secondsLater = () => {
  now += 5000;
};

beforeAll(() => jest.spyOn(Date, 'now').mockImplementation(() => now));
beforeEach(() => {
  secondsLater();
  return clearLocalChatStore();
});

// 25 messages exceed the page of 20, so older ones exist even though the server has no more. If
// `hasMore` is undefined, older messages are assumed.
test.each([
  [25, false, 20, true],
  [12, false, 12, false],
  [12, undefined, 12, true],
])('the newest page of %d messages, more on the server: %p', async (count, hasMore, stored, older) => {
  await writeCachedAiMessages('abc', history(count), { hasMore });
  const text = filesOnDisk()[`${FOLDER}/ai-7aigaz-104zd3j-3-latest.json`];
  expect(JSON.parse(text ?? '')).toMatchObject({ version: 1, id: 'abc', hasMore: older });
  expect(await readCachedAiMessages('abc', { latestOnly: true })).toHaveLength(stored);
});

test('older messages come from the complete history, the newest from its page', async () => {
  await writeCachedAiMessages('abc', history(45), { complete: true });
  secondsLater();
  // m25 to m49 are passed, but the page file takes the last 20, from m30. The complete file still
  // ends at m44 and supplies m0 to m29. As m30 is in both, there is no gap.
  await writeCachedAiMessages('abc', history(50).slice(25), { hasMore: true });
  expect(idsOf(await readCachedAiMessages('abc'))).toEqual(idsOf(history(50)));
});

test('a chat without messages has no files', async () => {
  await writeCachedAiMessages('abc', history(3), { complete: true });
  await writeCachedAiMessages('abc', [], { complete: true });
  expect(storedNames()).toEqual([]);
});

test('changes that follow quickly are written together, and the last one counts', async () => {
  const writes = jest.spyOn(JSON, 'stringify');
  const growing = Array.from({ length: 50 }, (_, count) => history(count + 1));
  await writeCachedAiMessages('abc', growing[0] ?? []);
  // The clock stands still, so after the first write a full second of pause remains, and these 50
  // calls fall into it.
  const stored = growing.map((messages) => writeCachedAiMessages('abc', messages));
  setAppPhase('background');
  await Promise.all(stored);
  setAppPhase('active');
  // Serialising for every call would make 51.
  expect(writes.mock.calls.length).toBeLessThanOrEqual(3);
  writes.mockRestore();
  expect((await readCachedAiMessages('abc')).at(-1)?.id).toBe('m49');
});

test('deleted chats stay deleted, even if a read or write was running', async () => {
  await writeCachedAiMessages('abc', history(3), { complete: true });
  const late = writeCachedAiMessages('abc', history(4), { complete: true });
  const reading = readCachedAiMessages('abc');
  await deleteCachedAiMessages('abc');
  // Deleting took the read off the list of running reads, so it yields nothing even if it had
  // already found the messages.
  expect(await reading).toEqual([]);
  await late;
  expect(storedNames()).toEqual([]);

  await writeCachedRoom('r', { room: { messages: [] }, updatedAt: 5 });
  const lateRoom = writeCachedRoom('r', { room: { messages: [1] }, updatedAt: 6 });
  const readingRoom = readCachedRoom('r', 'anna');
  await clearLocalChatStore();
  await lateRoom;
  expect([await readingRoom, await readCachedRoom('r', 'anna'), storedNames()]).toEqual([null, null, []]);
});

test('a message to a friend is stored at once when the app goes to the background', async () => {
  // The fake timers aren't advanced, so the pause can't run out by itself. `stored` resolves only
  // if going to the background starts the write.
  jest.useFakeTimers({ now });
  const room = { cacheOwnerId: 'anna', messages: [{ id: 'm', delivery: { status: 'sending' } }] };
  const stored = writeCachedRoom('r', { room, updatedAt: 5 });
  await Promise.resolve();
  setAppPhase('background');
  await stored;
  expect(storedNames()).toHaveLength(1);
  // In the background a write has no pause, so this one ends too while the timers stand still.
  await writeCachedRoom('r', { room: { cacheOwnerId: 'anna', messages: [] }, updatedAt: 6 });
  expect(JSON.parse(Object.values(filesOnDisk())[0] ?? '').room.messages).toEqual([]);
  setAppPhase('active');
  jest.useRealTimers();
});

test('a message to a friend that was written a moment ago outlives the session', async () => {
  const room = { cacheOwnerId: 'anna', messages: [{ id: 'm', delivery: { status: 'sending' } }] };
  void writeCachedRoom('r', { room, updatedAt: 5 });
  await Promise.resolve();
  await clearLocalChatStore();
  expect((await readCachedRoom('r', 'anna'))?.room).toEqual(room);
  await clearLocalChatStore();
  // Clearing keeps unsent messages, so the clearing before the next test would leave this room on
  // the disk.
  await deleteUnsentMessages('anna');
});

test('the next account writes after the files of the last one are gone', async () => {
  await writeCachedAiMessages('abc', history(3));
  const cleared = clearLocalChatStore();
  // Clearing wasn't awaited, so this write is requested while it is still running and must survive
  // it.
  await writeCachedAiMessages('xyz', history(1));
  await cleared;
  expect(await readCachedAiMessages('xyz')).toHaveLength(1);
  expect(await readCachedAiMessages('abc')).toEqual([]);
});

test('somebody else who is signed in in another tab finds nothing of the chat', async () => {
  await session.setAuth({ id: 'ana' }, 'a', 'a');
  await writeCachedAiMessages('abc', history(3), { complete: true });
  await session.setAuth({ id: 'ben' }, 'b', 'b');
  // Reading as ben must not remove anything: ana gets all three messages back below.
  expect(await readCachedAiMessages('abc')).toEqual([]);
  await session.setAuth({ id: 'ana' }, 'a', 'a');
  expect(await readCachedAiMessages('abc')).toHaveLength(3);
  await session.clear();
});

test('nothing of an incognito chat is written', async () => {
  markIncognitoChat('abc');
  await writeCachedAiMessages('abc', history(3), { complete: true });
  // The mark is lifted so that later tests can store this chat id.
  forgetIncognitoChat('abc');
  expect(storedNames()).toEqual([]);
});

test.each([
  ['another conversation', { version: 1, id: 'other', messages: [] }],
  ['another version', { version: 2, id: 'abc', messages: [{ id: 1 }] }],
  ['half a record', '{"version":1,"id":"abc","messages":[{'],
])('a file of %s counts as absent', async (_, record) => {
  await writeCachedAiMessages('abc', history(30), { complete: true });
  const text = typeof record === 'string' ? record : JSON.stringify(record);
  // Just the page file is overwritten. The complete one still yields 30 messages, while a read of
  // the page alone finds none.
  await writeText(`file://${FOLDER}/ai-7aigaz-104zd3j-3-latest.json`, text);
  expect(await readCachedAiMessages('abc')).toHaveLength(30);
  expect(await readCachedAiMessages('abc', { latestOnly: true })).toEqual([]);
});
