/*
 * Runs the stored copy of chat activities through restarts, late reads and interrupted writes,
 * against a key-value storage that the tests can inspect. Each test starts with u1 active and
 * nothing stored, changes the activity store, and then looks at the stored JSON or at what another
 * activation restores. The fake clock decides when delayed writes run and how old a restored reply
 * is.
 */
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { forgetIncognitoChat, markIncognitoChat } from '@/cache/incognitoChats';
import {
  activateChatActivityUser,
  clearPersistedChatActivityCaches,
  deactivateChatActivityUser,
  flushChatActivityPersistence,
} from './activityPersistence';
import { activityOf, getChatActivitySnapshot, patchActivity, setChatActivityCursor } from './activityStore';
import { recordConversationUserMessage } from './localSends';
import { finishConversationActivity } from './replyEnds';
import { startConversationActivity } from './replyStates';
import { finishedTurnMarks } from './turnMarks';

const KEY = '@duriv/chat-activity/v1/u1';
/**
 * Null as long as nothing is stored for u1.
 */
const stored = () => JSON.parse(storedTexts()[KEY] ?? 'null');

beforeEach(async () => {
  jest.useFakeTimers();
  resetKeyValueStorage();
  // Activation returns at once if u1 is still active and loaded, so the user of the last test must
  // go first. The finished marks are cleared separately because deactivation leaves them, and a
  // mark for m1 would keep that message from being recorded again.
  deactivateChatActivityUser();
  finishedTurnMarks.clear();
  await activateChatActivityUser('u1');
});

async function restart(afterMs: number) {
  deactivateChatActivityUser();
  jest.advanceTimersByTime(afterMs);
  await activateChatActivityUser('u1');
}

test.each([
  [
    90_000,
    {
      phase: 'offline',
      reply: { text: 'ab', thinking: 'hm', tools: [{ id: 't', status: 'unknown' }] },
    },
  ],
  [90_001, { phase: 'idle', reply: { text: '' }, lastUserMessage: undefined }],
])('a running reply that is restored after %i ms', async (afterMs, expected) => {
  recordConversationUserMessage('c1', { id: 'm1', content: 'hi' });
  startConversationActivity(
    'c1',
    {
      partial_content: 'ab',
      thinking_summary: 'hm',
      current_tool: { id: 't', name: 'run', status: 'running' },
    },
    's1',
  );
  setChatActivityCursor('17');
  await flushChatActivityPersistence();
  await restart(afterMs);
  expect(activityOf('c1')).toMatchObject({ ...expected, isStreaming: false });
  expect(getChatActivitySnapshot()).toMatchObject({ cursor: '17', hydrated: true, streamingIds: new Set() });
});

test("a message sent before the stored activities are loaded isn't lost", async () => {
  startConversationActivity('c1', { partial_content: 'old' }, 's1');
  startConversationActivity('c2', { partial_content: 'other' }, 's2');
  await flushChatActivityPersistence();
  deactivateChatActivityUser();
  // Not awaited yet: the user is set at once, but the stored activities arrive only after the
  // message below. For c1, the live activity then wins over the stored one.
  const reading = activateChatActivityUser('u1');
  recordConversationUserMessage('c1', { id: 'm1', content: 'hi' });
  await reading;
  expect(activityOf('c1')).toMatchObject({ phase: 'connecting', lastUserMessage: { id: 'm1' } });
  expect(activityOf('c2')?.reply.text).toBe('other');
  expect(getChatActivitySnapshot()).toMatchObject({ hydrated: true, streamingIds: new Set(['c1']) });
});

test('only the newest twenty activities are stored, without incognito chats and tokens', async () => {
  markIncognitoChat('secret');
  const src = 'http://localhost:4810/api/files/a.png?token=abc&w=1';
  for (let index = 0; index < 21; index += 1) {
    patchActivity(`c${index}`, { lastUserMessage: { id: 'm', content: [{ type: 'image', src }] } });
    // Gives each activity its own time of change, so that c0 is the oldest. The incognito chat is
    // newer than all of them, yet must not take one of the twenty places.
    jest.advanceTimersByTime(1);
  }
  startConversationActivity('secret', { partial_content: 'nobody knows' });
  await flushChatActivityPersistence();
  forgetIncognitoChat('secret');

  expect(Object.keys(stored().activities)).toHaveLength(20);
  expect(stored().activities).not.toHaveProperty('c0');
  expect(storedTexts()[KEY]).not.toMatch(/nobody knows|token=/);
});

test('streamed text is stored with delays, the end of a reply at once', async () => {
  startConversationActivity('c1', { partial_content: 'a' }, 's1');
  await jest.advanceTimersByTimeAsync(1499);
  expect(stored()).toBeNull();
  await jest.advanceTimersByTimeAsync(1);
  expect(stored().activities.c1.phase).toBe('streaming');

  startConversationActivity('c1', { partial_content: 'ab' }, 's1');
  // The new text alone would wait another 1500 ms. The end of the turn replaces that timer with
  // one of 0 ms.
  finishConversationActivity('c1', 's1');
  await jest.advanceTimersByTimeAsync(0);
  expect(stored().activities.c1).toMatchObject({ phase: 'settling', reply: { text: 'ab' } });
});

test.each([
  ['signing out during a write', deactivateChatActivityUser],
  ['clearing the caches during a write', clearPersistedChatActivityCaches],
])('%s leaves nothing behind', async (_, leave) => {
  startConversationActivity('c1');
  const writing = flushChatActivityPersistence();
  // The write has already taken its contents for u1 when the user goes, so the entry has to be
  // removed afterwards.
  await leave();
  await writing;
  expect(storedTexts()).toEqual({});
  expect(getChatActivitySnapshot().userId).toBeNull();
});

test('if the user changes while activities are loading, only those of the new user are shown', async () => {
  // c1 isn't a record and is dropped alone. c2 has neither a session nor a date, so its settling
  // reply counts as over.
  resetKeyValueStorage({ [KEY]: '{"activities": {"c1": 5, "c2": {"phase": "settling", "steers": 7}}}' });
  deactivateChatActivityUser();
  await Promise.all([activateChatActivityUser('u2'), activateChatActivityUser('u1')]);
  expect(getChatActivitySnapshot().userId).toBe('u1');
  expect(getChatActivitySnapshot().activities.values()).toMatchObject([
    { conversationId: 'c2', phase: 'idle' },
  ]);
});
