/*
 * Tests voice calls over a real WebSocket against a running test service. One sign-in serves all
 * tests, while each gets its own conversation. dial collects what the line sends, so a test can
 * ask for a message that has already arrived, and saved reads the conversation back through the
 * API to show what was kept.
 */
import { until } from '@test/accountClient';
import { isRecord } from '../core/http';
import { serviceForTests } from '../testing/serviceForTests';

// Node 20 has no WebSocket of its own.
const Socket = require('ws');

const { call, url, signIn } = serviceForTests();
let token = '';
let chat = '';
beforeAll(async () => {
  token = await signIn();
});
// The switches outlast a test: a planned close left over would cut the next call, and each test
// waits for "ready".
beforeEach(async () => {
  chat = String((await call('POST', '/conversations', { title: '' }, token)).body.id);
  await call('POST', '/dev/calls', { ready: true, closes: null });
});

function dial(query: Record<string, string>) {
  const address = `${url('/voice-call/ws').replace('http', 'ws')}?${new URLSearchParams(query)}`;
  const socket = new Socket(address);
  const messages: Record<string, unknown>[] = [];
  let sound = 0;
  // Zero means that the line is still open, which the waits below rely on.
  let code = 0;
  socket.on('message', (data: string | Buffer) => {
    const message: unknown = typeof data === 'string' ? JSON.parse(data) : null;
    if (isRecord(message)) messages.push(message);
    else sound += data.length;
  });
  socket.on('close', (given: number) => {
    code = given;
  });
  return {
    messages,
    sound: () => sound,
    code: () => code,
    // Bytes go out as a binary frame and count as sound; anything else is sent as JSON.
    say: (message: unknown) => socket.send(message instanceof Uint8Array ? message : JSON.stringify(message)),
    /** The newest message of the type, or none if the connection closes first. */
    async hear(type: string) {
      // Finds a message that came before the wait began too, so waiting for a second "saved" would
      // return the first.
      const find = () => messages.findLast((one) => one.type === type);
      await until(() => code || find());
      return find();
    },
    async hangUp() {
      socket.close();
      await until(() => code);
    },
  };
}

/**
 * Gives pairs of content and typed; spoken words and answers have undefined there.
 */
const saved = async () => {
  const { messages } = (await call('GET', `/conversations/${chat}/messages`, undefined, token)).body;
  return Array.isArray(messages) ? messages.map(({ content, metadata }) => [content, metadata.typed]) : [];
};

test('only the owner of a conversation calls in it', async () => {
  // One valid token with an unknown conversation, and one real conversation with a bad token; both
  // must be closed before "ready".
  for (const query of [
    { token, conversation_id: 'other' },
    { token: 'forged', conversation_id: chat },
  ]) {
    const line = dial(query);
    expect(await line.hear('ready')).toBeUndefined();
    expect(line.code()).toBe(1008);
  }
});

test('speech and typed words are answered aloud, and both stand in the chat', async () => {
  const line = dial({ token, conversation_id: chat, language: 'en' });
  await line.hear('ready');
  // 16,000 samples are one second of sound at 16 kHz.
  line.say(new Uint8Array(new Int16Array(16_000).fill(4000).buffer));
  await line.hear('user_partial');
  // Ends the sentence without waiting for the silence.
  line.say({ type: 'commit' });
  await line.hear('saved');
  // 16-bit samples at 16 kHz: more than three seconds of sound.
  expect(line.sound()).toBeGreaterThan(32_000 * 3);
  // The answer is saved but still playing by the clock, since it is sent faster than it sounds, so
  // the new text interrupts it.
  line.say({ type: 'text', text: 'Thanks' });
  await line.hear('interrupted');
  // Stops the second turn, which saves "Thanks". Hanging up then makes sure that the service has
  // handled the message before the chat is read.
  line.say({ type: 'interrupt' });
  await line.hangUp();
  const messages = await saved();
  expect(messages[0]).toEqual(['How many boats are in the harbour today?', undefined]);
  expect(messages[1]?.[0]).toContain('twelve boats');
  expect(messages[2]).toEqual(['Thanks', true]);
});

test('a line that breaks before it says so has saved the words all the same, and takes no more', async () => {
  await call('POST', '/dev/calls', { closes: { code: 1011, when: 'saved' } });
  const line = dial({ token, conversation_id: chat });
  await line.hear('ready');
  line.say({ type: 'text', text: 'Hello' });
  // Arrives during the 300 ms before the first answer piece. It stops the first turn, whose saving
  // closes the line, and is then dropped itself, so "Hello" stands alone without an answer.
  line.say({ type: 'text', text: 'chat Are you there?' });
  expect(await line.hear('saved')).toBeUndefined();
  expect(line.code()).toBe(1011);
  expect(await saved()).toEqual([['Hello', true]]);
});

test('a task goes to the app, and its result is spoken but not saved again', async () => {
  const line = dial({ token, conversation_id: chat });
  await line.hear('ready');
  line.say({ type: 'text', text: 'work Sort the mail' });
  const task = await line.hear('delegate');
  expect(task).toMatchObject({ task: 'Sort the mail' });
  // The id must be the one from the task, or the script keeps waiting.
  line.say({ type: 'delegate_result', id: task?.id, text: 'Sorted.', ok: true });
  expect(await line.hear('saved')).toMatchObject({ text: 'Sorted.' });
  // The script leaves the words to the chat, and nothing in this test puts them there.
  expect(await saved()).toEqual([]);
  await line.hangUp();
});
