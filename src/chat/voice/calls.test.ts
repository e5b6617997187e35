import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

// This Node has no sockets of its own.
Reflect.set(globalThis, 'WebSocket', require('ws'));

fastTime();
const service = liveService();
const SAID = 'How many boats are in the harbour today?';
/** A second of speech. */
const SPEECH = new Uint8Array(new Int16Array(16_000).fill(8000).buffer);

let app: ChatClient;
let chat: ReturnType<ChatClient['open']>;
let calls: typeof import('./startCall') &
  typeof import('@/voice/call/session/voiceCall') &
  typeof import('@/voice/call/session/sharedCall');
let {
  callSound,
}: typeof import('@test/platform/sound/callSound') = require('@test/platform/sound/callSound');

beforeEach(async () => {
  await service.dev('calls', { closes: null, ready: true });
  app = await startChatClient(service.origins().international);
  calls = {
    ...require('./startCall'),
    ...require('@/voice/call/session/voiceCall'),
    ...require('@/voice/call/session/sharedCall'),
  };
  ({ callSound } = require('@test/platform/sound/callSound'));
  chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  app.write(chat, { text: '' });
});
afterEach(() => {
  calls.endCall();
  chat.close();
  app.leave();
});

const state = () => calls.sharedVoiceCall().state;
const spoken = () => chat.voiceRows.get().map(({ bubble }) => bubble.text);

async function call() {
  const offers = { voice: true, video: true, camera: true, screen: true };
  void calls.startVoiceCall(chat, offers, 'mira');
  await until(() => state() === 'listening');
}

function type(text: string) {
  app.write(chat, { text });
  calls.sendIntoCall(chat);
}

test('what is said and typed in a call stands in the chat, first as heard and then as saved', async () => {
  await call();
  await until(() => {
    callSound.events?.onHeard(SPEECH, false);
    return calls.sharedVoiceCall().pending;
  });
  expect(SAID.startsWith(String(spoken()[0]))).toBe(true);
  calls.commit();
  await until(() => state() === 'speaking');
  expect(spoken()[0]).toBe(SAID);
  type('Thanks');
  await until(() => spoken().includes('Thanks'));
  calls.endCall();
  expect(callSound.isOpen).toBe(false);
  await until(() => !spoken().length);
  const rows = readRows(chat);
  expect(rows.filter((row) => row.startsWith('user'))).toEqual([`user: ${SAID}`, 'user: Thanks']);
  expect(rows[1]).toContain('reply: You said');
});

test('words stay on screen until the saved messages could be read', async () => {
  await call();
  type('Hello');
  await until(() => spoken().length === 2);
  await service.dev('fail', { path: '/conversations/*/messages', times: 4, status: 500 });
  const unread = chat.historyQuery.get().updatedAt;
  calls.endCall();
  await until(() => chat.historyQuery.get().error);
  expect(spoken()[0]).toBe('Hello');
  await until(() => !spoken().length);
  expect(chat.historyQuery.get().updatedAt).toBeGreaterThan(unread);
  expect(readRows(chat)[0]).toBe('user: Hello');
});

test('a text that is too long for once stays as its rest; one that nobody heard comes back', async () => {
  const words = Array.from({ length: 600 }, (_, index) => `word${index}`).join(' ');
  await call();
  type(words);
  const rest = chat.draft.get().text;
  expect(rest.length).toBeGreaterThan(words.length - 2000);
  await until(() => spoken()[0]);
  expect(`${spoken()[0]} ${rest}`).toBe(words);

  await service.dev('origin', { port: 'international', up: false });
  app.write(chat, { text: 'Are you there?' });
  calls.sendIntoCall(chat);
  await until(() => state() === 'idle');
  await service.dev('origin', { port: 'international', up: true });
  expect(chat.draft.get().text).toBe('Are you there?');
  expect(chat.toast.current.get()?.text).toBe('The voice call disconnected');
});

test('what is typed into a call that the server is just ending stands in the chat, and nowhere else', async () => {
  await call();
  type('break');
  type('One more thing');
  await until(() => state() === 'idle');
  await until(() => readRows(chat).length === 2);
  expect([readRows(chat)[1], chat.draft.get().text]).toEqual(['user: One more thing', '']);
});

test.each([
  ['was heard', 'One more thing', false, ''],
  ['was not, and gets it back', 'One more thing', true, 'One more thing'],
  ['gets work back that nobody does now', 'work One more thing', false, 'work One more thing'],
])('who types something and hangs up at once %s', async (_, text, isLost, left) => {
  await call();
  const sending = jest.spyOn(WebSocket.prototype, 'send');
  if (isLost) sending.mockImplementation(() => {});
  type(text);
  calls.endCall();
  expect([state(), callSound.isOpen]).toEqual(['idle', false]);
  await new Promise((resolve) => setTimeout(resolve, 5000));
  sending.mockRestore();
  expect(chat.draft.get().text).toBe(left);
  expect(readRows(chat)).toEqual(left ? [] : ['user: One more thing']);
});

test('a line that takes no more sound is dead, and gives back what was typed', async () => {
  await call();
  const waiting = jest.spyOn(WebSocket.prototype, 'bufferedAmount', 'get').mockReturnValue(1_000_000);
  // The server gets none of it.
  const sending = jest.spyOn(WebSocket.prototype, 'send').mockImplementation(() => {});
  type('Can you hear me?');
  await until(() => state() === 'idle');
  sending.mockRestore();
  waiting.mockRestore();
  expect(chat.draft.get().text).toBe('Can you hear me?');
  expect(chat.toast.current.get()?.text).toBe('The voice call disconnected');
});

test('a task is done in the chat, and its own answer is spoken, also the second time', async () => {
  await call();
  for (const times of [1, 2]) {
    type('work Tell me more');
    await until(() => state() === 'working');
    await until(() => state() === 'speaking', 20_000);
    const rows = readRows(chat);
    expect(rows).toHaveLength(2 * times);
    expect(rows.at(-2)).toBe('user: Tell me more');
    expect(chat.run.get().isLive).toBe(false);
    calls.interrupt();
  }
});

test('a task waits for a chat that is still being read', async () => {
  await call();
  const id = chat.conversationId.get();
  chat.close();
  app.queryClient.removeQueries({ queryKey: ['messages', id] });
  await service.dev('fail', { path: '/conversations/*/messages', delayMs: 3000 });
  chat = app.open(id);
  type('work Tell me more');
  await until(() => readRows(chat)[0] === 'user: Tell me more', 20_000);
});

test('a task goes on while its user looks at another chat, and the call ends with its own', async () => {
  await call();
  const id = chat.conversationId.get();
  type('work Tell me more');
  await until(() => readRows(chat).length === 2);
  chat.close();
  chat = app.open('new', { temp: '1' });
  await until(() => state() === 'speaking', 20_000);
  const { spokenIn }: typeof import('@/conversations/calls/spokenRows') =
    require('@/conversations/calls/spokenRows');
  await until(() => spokenIn(id).at(-1)?.bubble.text?.includes('You wrote'));
  const { forgetChat }: typeof import('@/chat/menus/threadChanges') = require('@/chat/menus/threadChanges');
  forgetChat(app.queryClient, id);
  expect([state(), spokenIn(id)]).toEqual(['idle', []]);
});

test('interrupted, the assistant is silent at once, and stays so', async () => {
  await call();
  type('Hello');
  await until(() => callSound.waitingMs > 500);
  calls.interrupt();
  expect(callSound.waitingMs).toBe(0);
  await until(() => state() === 'listening');
  expect(callSound.waitingMs).toBe(0);
});

test('a start that was cancelled ends no later call', async () => {
  const offers = { voice: true, video: true, camera: true, screen: true };
  void calls.startVoiceCall(chat, offers, 'mira');
  await until(() => state() === 'connecting');
  calls.endCall();
  await call();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(state()).toBe('listening');
  expect(callSound.isOpen).toBe(true);
});

test('a call for the open app ends behind others, but not for a question of the system or a shown screen', async () => {
  const { setVoiceCallPrefs }: typeof import('@/voice/call/callPreferences') =
    require('@/voice/call/callPreferences');
  const { whileAsked }: typeof import('@/platform/system/appLeft') = require('@/platform/system/appLeft');
  await setVoiceCallPrefs({ background: false });
  await call();
  await whileAsked(async () => app.setAppPhase('background'));
  app.setAppPhase('active');
  expect(await calls.startScreen()).toBe(true);
  app.setAppPhase('background');
  expect(state()).toBe('listening');
  calls.stopScreen();
  expect(state()).toBe('idle');
  expect(callSound).toMatchObject({ isOpen: false, isSharing: false });
  app.setAppPhase('active');
});

test.each([
  ['nobody answers', { ready: false }, 'Could not connect. Please try again'],
  ['the line breaks', { closes: { code: 1011, when: 'start' } }, 'The voice call disconnected'],
])('a call that fails says why: %s', async (_, fault, words) => {
  await service.dev('calls', fault);
  void calls.startVoiceCall(chat, { voice: true, video: true, camera: true, screen: true }, 'mira');
  await until(() => chat.toast.current.get(), 20_000);
  expect(chat.toast.current.get()?.text).toBe(words);
  expect(state()).toBe('idle');
  expect(chat.callViewFull.get()).toBe(false);
});

test('without credits the call goes on; other errors end it', async () => {
  await call();
  type('credits');
  await until(() => chat.toast.current.get()?.text === 'You are out of credits');
  expect(state()).toBe('listening');
  type('break');
  await until(() => state() === 'idle');
  expect(chat.toast.current.get()?.text).toBe('All lines are busy. Try again later');
});
