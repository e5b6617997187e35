import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

// Node has no WebSocket here.
Reflect.set(globalThis, 'WebSocket', require('ws'));

fastTime();
const service = liveService();
const SAID = 'How many boats are in the harbour today?';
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
  const { setVoiceCallPrefs }: typeof import('@/voice/call/callPreferences') =
    require('@/voice/call/callPreferences');
  await setVoiceCallPrefs({ background: true });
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

const start = () =>
  calls.startVoiceCall(chat, { voice: true, video: true, camera: true, screen: true }, 'mira');

async function call() {
  void start();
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

test('a call in an incognito chat is none that anybody finds later', async () => {
  const { toggleIncognito }: typeof import('@/chat/conversation/incognitoChat') =
    require('@/chat/conversation/incognitoChat');
  toggleIncognito(chat);
  app.write(chat, { text: 'Half a thought' });
  const ordinary = chat.conversationId.get();
  await call();
  const id = chat.conversationId.get();
  expect((await app.api.getConversation(id))?.incognito).toBe(true);
  expect(chat.draft.get().text).toBe('Half a thought');
  await until(async () => (await app.api.getConversation(ordinary)) === null);
  expect(chat.toast.current.get()).toBeNull();

  // Nothing was said, so incognito can still be turned off.
  calls.endCall();
  toggleIncognito(chat);
  await until(() => ![id, 'new'].includes(chat.conversationId.get()));
  expect((await app.api.getConversation(chat.conversationId.get()))?.incognito).toBe(false);
});

test('words stay on screen until the saved messages could be read', async () => {
  await call();
  type('Hello');
  await until(() => spoken().length === 2);
  await service.dev('fail', { path: '/conversations/*/messages', times: 1000, status: 500 });
  const unread = chat.historyQuery.get().updatedAt;
  calls.endCall();
  await until(() => chat.historyQuery.get().error);
  expect(spoken()[0]).toBe('Hello');
  await service.dev('calm');
  await until(() => !spoken().length);
  expect(chat.historyQuery.get().updatedAt).toBeGreaterThan(unread);
  expect(readRows(chat)[0]).toBe('user: Hello');
});

test('what was said stands there once, also when a timer is ahead of the clock', async () => {
  await call();
  type('Hello');
  await until(() => spoken().length === 2);
  calls.endCall();
  jest.setSystemTime(Date.now() - 100);
  await until(() => !spoken().length, 10_000);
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
  // An old error would cover the buttons of the next call.
  await call();
  expect(chat.toast.current.get()?.leaving ?? true).toBe(true);
});

test('what has more to it than words is sent as a whole in the chat, also in a call', async () => {
  await call();
  app.write(chat, { text: 'Read this', replyTo: { mid: '1', name: 'Ben', text: 'The lease' } });
  calls.sendIntoCall(chat);
  await until(() => readRows(chat).length === 2);
  expect([spoken(), chat.draft.get().replyTo]).toEqual([[], null]);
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
    await until(() => state() === 'speaking');
    const rows = readRows(chat);
    expect(rows).toHaveLength(2 * times);
    expect(rows.at(-2)).toBe('user: Tell me more');
    expect(chat.run.get().isLive).toBe(false);
    calls.interrupt();
  }
});

test('a task that its user stops was not done', async () => {
  await call();
  type('work demo slow');
  await until(() => readRows(chat)[1]?.includes('1. One'));
  expect(await app.stop(chat)).toBe(true);
  const { spokenIn }: typeof import('@/conversations/calls/spokenRows') =
    require('@/conversations/calls/spokenRows');
  const said = () => spokenIn(chat.conversationId.get()).at(-1)?.bubble.text;
  await until(() => said() === 'That did not work out.');
});

test('a task waits for a chat that is still being read', async () => {
  await call();
  const id = chat.conversationId.get();
  chat.close();
  app.queryClient.removeQueries({ queryKey: ['messages', id] });
  await service.dev('fail', { path: '/conversations/*/messages', delayMs: 3000 });
  chat = app.open(id);
  type('work Tell me more');
  await until(() => readRows(chat)[0] === 'user: Tell me more');
});

test('a task is done behind another app, also when its line breaks', async () => {
  await call();
  app.setAppPhase('background');
  await service.fail({ path: '/conversations/*/streaming-status', status: 503, times: 3 });
  type('work demo drop');
  const { spokenIn }: typeof import('@/conversations/calls/spokenRows') =
    require('@/conversations/calls/spokenRows');
  const said = () => spokenIn(chat.conversationId.get()).at(-1)?.bubble.text;
  await until(() => said()?.includes('The first half arrives'));
  app.setAppPhase('active');
});

test('a task goes into the running reply behind another app, also when nobody answers at first', async () => {
  app.write(chat, { text: 'demo slow' });
  void app.send(chat);
  await until(() => readRows(chat)[1]?.includes('1. One'));
  await call();
  app.setAppPhase('background');
  await service.fail({ path: '/session/steer*', status: 500 });
  type('work Faster');
  const task = () => chat.chatRows.get().find(({ text }) => text === 'Faster');
  await until(() => task()?.metadata?.steer_receipt);
  app.setAppPhase('active');
});

test.each(['another chat', 'another app'])(
  'a task goes on while its user looks at %s, and the call ends with its chat',
  async (place) => {
    await call();
    const id = chat.conversationId.get();
    type('work Tell me more');
    await until(() => readRows(chat).length === 2);
    chat.close();
    chat = app.open('new', { temp: '1' });
    if (place === 'another app') app.setAppPhase('background');
    await until(() => state() === 'speaking');
    const { spokenIn }: typeof import('@/conversations/calls/spokenRows') =
      require('@/conversations/calls/spokenRows');
    await until(() => spokenIn(id).at(-1)?.bubble.text?.includes('You wrote'));
    const forgetting: typeof import('@/conversations/messages/forgetConversation') =
      require('@/conversations/messages/forgetConversation');
    void forgetting.forgetConversation(app.queryClient, id);
    expect([state(), spokenIn(id)]).toEqual(['idle', []]);
  },
);

test('interrupted, the assistant is silent at once, and stays so', async () => {
  await call();
  type('Hello');
  await until(() => callSound.queuedMs > 500);
  calls.interrupt();
  expect(callSound.queuedMs).toBe(0);
  await until(() => state() === 'listening');
  expect(callSound.queuedMs).toBe(0);
});

test('a start that was cancelled ends no later call', async () => {
  void start();
  await until(() => state() !== 'idle');
  calls.endCall();
  await call();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(state()).toBe('listening');
  expect(callSound.isOpen).toBe(true);
});

test('a call for the open app ends behind others, but not for a picker of the system or a shown screen', async () => {
  const { setVoiceCallPrefs }: typeof import('@/voice/call/callPreferences') =
    require('@/voice/call/callPreferences');
  const { whilePicking }: typeof import('@/composer/attachments/pickerAccess') =
    require('@/composer/attachments/pickerAccess');
  await setVoiceCallPrefs({ background: false });
  await call();
  await whilePicking(async () => app.setAppPhase('background'));
  app.setAppPhase('active');
  expect(await calls.startScreen()).toBe(true);
  app.setAppPhase('background');
  expect(state()).toBe('listening');
  calls.stopScreen();
  expect(state()).toBe('idle');
  expect(callSound).toMatchObject({ isOpen: false, isSharing: false });
  app.setAppPhase('active');
});

test('a call for the open app ends also when its user leaves before anybody has answered', async () => {
  const { setVoiceCallPrefs }: typeof import('@/voice/call/callPreferences') =
    require('@/voice/call/callPreferences');
  await setVoiceCallPrefs({ background: false });
  void start();
  await until(() => state() === 'connecting');
  app.setAppPhase('background');
  await new Promise((resolve) => setTimeout(resolve, 3000));
  expect([state(), callSound.isOpen]).toEqual(['idle', false]);
  app.setAppPhase('active');
});

test('a call that was given up before its sound was open says nothing to the next', async () => {
  const sound = callSound.openLate();
  void start();
  await until(() => callSound.events);
  calls.endCall();
  callSound.events?.onHold(true);
  sound.open();
  await call();
  expect(calls.sharedVoiceCall().held).toBe(false);
});

test('a call whose sound breaks while it opens says so', async () => {
  const sound = callSound.openLate();
  void start();
  await until(() => callSound.events);
  callSound.events?.onEnd(true);
  sound.open();
  await until(() => state() === 'idle');
  expect(chat.toast.current.get()?.text).toBe('The voice call disconnected');
});

test.each([
  // The app gives up after twenty seconds, which the fast clock reaches too late on a busy machine.
  ['nobody answers', { ready: false }, 'Could not connect. Please try again', 500],
  ['the line breaks', { closes: { code: 1011, when: 'start' } }, 'The voice call disconnected', 0],
])('a call that fails says why: %s', async (_, fault, words, skippedMs) => {
  await service.dev('calls', fault);
  void start();
  await until(() => {
    jest.advanceTimersByTime(skippedMs);
    return chat.toast.current.get();
  });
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
