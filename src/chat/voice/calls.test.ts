/*
 * Runs whole voice calls between a chat client and a test service, with the phone's sound replaced
 * by a controllable double. Each test gets a new client and chat, usually connects with `call`,
 * speaks through `type` or the sound's events, and then compares the call's state, the spoken
 * rows, the saved rows, the draft and the toast. Faults are set on the service or by mocking the
 * WebSocket. Most steps finish in their own time and are polled with `until`; a plain `expect`
 * right after an action demands that it took effect at once.
 */
import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

// Node has no WebSocket here.
Reflect.set(globalThis, 'WebSocket', require('ws'));

fastTime();
const service = liveService();
const SAID = 'How many boats are in the harbour today?';
/**
 * One second's worth isn't assumed anywhere; what counts is the form: 16,000 samples of two bytes,
 * handed over as 32,000 bytes.
 */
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
  // The faults live in the service and would outlast a test, so those of calls are reset before
  // each one.
  await service.dev('calls', { closes: null, ready: true });
  app = await startChatClient(service.origins().international);
  // Required only after the client has started, and again for each test: an instance kept from an
  // earlier module registry would have a call state of its own.
  calls = {
    ...require('./startCall'),
    ...require('@/voice/call/session/voiceCall'),
    ...require('@/voice/call/session/sharedCall'),
  };
  ({ callSound } = require('@test/platform/sound/callSound'));
  const { setVoiceCallPrefs }: typeof import('@/voice/call/callPreferences') =
    require('@/voice/call/callPreferences');
  // Calls may go on in the background by default here; the tests of the opposite set it to false
  // themselves.
  await setVoiceCallPrefs({ background: true });
  chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  app.write(chat, { text: '' });
});
afterEach(() => {
  // Runs also after tests that have hung up already, so `endCall` has to bear being called without
  // a call.
  calls.endCall();
  chat.close();
  app.leave();
});

const state = () => calls.sharedVoiceCall().state;
/**
 * Holds the texts of both sides, so one typed text and its answer make two entries. Rows leave it
 * once the saved messages have them.
 */
const spoken = () => chat.voiceRows.get().map(({ bubble }) => bubble.text);

const start = () =>
  calls.startVoiceCall(chat, { voice: true, video: true, camera: true, screen: true }, 'mira');

/**
 * Doesn't await `start`, but the state in which the call can take speech and text.
 */
async function call() {
  void start();
  await until(() => state() === 'listening');
}

/**
 * The text goes through the draft, from which `sendIntoCall` takes it; what can't be sent stays
 * there for a test to find.
 */
function type(text: string) {
  app.write(chat, { text });
  calls.sendIntoCall(chat);
}

test('speech and typed text of a call appear in the chat, and are replaced by the saved messages', async () => {
  await call();
  // Each poll feeds the same sound once more, until the call reports that something is pending.
  await until(() => {
    callSound.events?.onHeard(SPEECH, false);
    return calls.sharedVoiceCall().pending;
  });
  // The transcript may still be partial, so any beginning of the sentence will do. A missing row
  // becomes the text "undefined", which fails.
  expect(SAID.startsWith(String(spoken()[0]))).toBe(true);
  calls.commit();
  await until(() => state() === 'speaking');
  expect(spoken()[0]).toBe(SAID);
  type('Thanks');
  await until(() => spoken().includes('Thanks'));
  calls.endCall();
  expect(callSound.isOpen).toBe(false);
  // The exact list below then shows that each text was saved once and that none got lost in the
  // change from spoken to saved rows.
  await until(() => !spoken().length);
  const rows = readRows(chat);
  expect(rows.filter((row) => row.startsWith('user'))).toEqual([`user: ${SAID}`, 'user: Thanks']);
  expect(rows[1]).toContain('reply: You said');
});

test('a call in an incognito chat uses an incognito conversation', async () => {
  const { toggleIncognito }: typeof import('@/chat/conversation/incognitoChat') =
    require('@/chat/conversation/incognitoChat');
  toggleIncognito(chat);
  app.write(chat, { text: 'Half a thought' });
  // Remembered because the call moves the chat to another conversation, and the ordinary one has
  // to be gone afterwards while the draft stays.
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
  // Turning incognito off has to lead to a third conversation, neither the incognito one nor the
  // placeholder `new`.
  await until(() => ![id, 'new'].includes(chat.conversationId.get()));
  expect((await app.api.getConversation(chat.conversationId.get()))?.incognito).toBe(false);
});

test('the speech of a call stays visible until the saved messages have been loaded', async () => {
  await call();
  type('Hello');
  await until(() => spoken().length === 2);
  // A thousand failures outlast the app's retries, so no load succeeds before `calm`.
  await service.dev('fail', { path: '/conversations/*/messages', times: 1000, status: 500 });
  // The time of the last load before hanging up. A later one at the end proves that the spoken
  // rows waited for fresh messages.
  const unread = chat.historyQuery.get().updatedAt;
  calls.endCall();
  await until(() => chat.historyQuery.get().error);
  expect(spoken()[0]).toBe('Hello');
  await service.dev('calm');
  await until(() => !spoken().length);
  expect(chat.historyQuery.get().updatedAt).toBeGreaterThan(unread);
  expect(readRows(chat)[0]).toBe('user: Hello');
});

test('the speech of a call is removed although the timer fires before its time', async () => {
  await call();
  type('Hello');
  await until(() => spoken().length === 2);
  calls.endCall();
  // Sets the clock back without moving the timers, so a timer that fires when due reads a time 100
  // ms too early.
  jest.setSystemTime(Date.now() - 100);
  await until(() => !spoken().length, 10_000);
});

test('the rest of a text that is too long for a call stays in the composer, and so does an unheard text', async () => {
  // `word0` to `word599` with spaces make 4689 characters. The rest must be longer than 2689, so
  // fewer than 2000 went into the call.
  const notice = Array.from({ length: 600 }, (_, index) => `word${index}`).join(' ');
  await call();
  type(notice);
  const rest = chat.draft.get().text;
  expect(rest.length).toBeGreaterThan(notice.length - 2000);
  await until(() => spoken()[0]);
  // Joined by one space, both parts give the whole text again: the cut lies between two words and
  // drops nothing.
  expect(`${spoken()[0]} ${rest}`).toBe(notice);

  // With the service down, the text can't be heard, so it has to come back when the call ends.
  await service.dev('origin', { port: 'international', up: false });
  app.write(chat, { text: 'Are you there?' });
  calls.sendIntoCall(chat);
  await until(() => state() === 'idle');
  await service.dev('origin', { port: 'international', up: true });
  expect(chat.draft.get().text).toBe('Are you there?');
  expect(chat.toast.current.get()?.text).toBe('The voice call disconnected');
  // An old error would cover the buttons of the next call.
  await call();
  // A toast that is already gone counts as well as one that is fading out.
  expect(chat.toast.current.get()?.isFadingOut ?? true).toBe(true);
});

test('a draft with a quote is sent as a chat message, also during a call', async () => {
  await call();
  app.write(chat, { text: 'Read this', replyTo: { mid: '1', name: 'Ben', text: 'The lease' } });
  calls.sendIntoCall(chat);
  // The two rows are the message and its reply. None of it may show up as speech, and the quote
  // must have left the draft.
  await until(() => readRows(chat).length === 2);
  expect([spoken(), chat.draft.get().replyTo]).toEqual([[], null]);
});

test('a text that is sent into a call while the server ends it appears only in the chat', async () => {
  await call();
  // Makes the service end the call. The next text is typed before the app has noticed.
  type('break');
  type('One more thing');
  await until(() => state() === 'idle');
  await until(() => readRows(chat).length === 2);
  // The empty draft matters as much as the row: a text that was sent on as a message must not
  // return to the composer too.
  expect([readRows(chat)[1], chat.draft.get().text]).toEqual(['user: One more thing', '']);
});

test.each([
  ['and was heard has it in the chat', 'One more thing', false, ''],
  ["and wasn't heard gets it back", 'One more thing', true, 'One more thing'],
  ['gets a task back that is no longer done', 'work One more thing', false, 'work One more thing'],
])('who types something and hangs up at once %s', async (_, text, isLost, expectedDraft) => {
  await call();
  // Mocked only once the call is listening, so that the connection itself is made normally. If
  // `isLost`, the text then leaves the app without reaching the service.
  const sending = jest.spyOn(WebSocket.prototype, 'send');
  if (isLost) sending.mockImplementation(() => {});
  type(text);
  calls.endCall();
  expect([state(), callSound.isOpen]).toEqual(['idle', false]);
  // Leaves time for late confirmations and saves, so that the text is looked for where it finally
  // ends up.
  await new Promise((resolve) => setTimeout(resolve, 5000));
  sending.mockRestore();
  expect(chat.draft.get().text).toBe(expectedDraft);
  // The text has to be in one place only: with a restored draft the chat is empty, otherwise it
  // holds the message.
  expect(readRows(chat)).toEqual(expectedDraft ? [] : ['user: One more thing']);
});

test('a call whose connection accepts no more sound ends, and its typed text returns to the composer', async () => {
  await call();
  // A buffer that stays full, with a `send` that does nothing, looks like a connection that is
  // open but no longer drains.
  const waiting = jest.spyOn(WebSocket.prototype, 'bufferedAmount', 'get').mockReturnValue(1_000_000);
  const sending = jest.spyOn(WebSocket.prototype, 'send').mockImplementation(() => {});
  type('Can you hear me?');
  await until(() => state() === 'idle');
  sending.mockRestore();
  waiting.mockRestore();
  expect(chat.draft.get().text).toBe('Can you hear me?');
  expect(chat.toast.current.get()?.text).toBe('The voice call disconnected');
});

test('a task from a call is done in the chat, and its reply is spoken, also the second time', async () => {
  await call();
  for (const times of [1, 2]) {
    type('work Tell me more');
    await until(() => state() === 'working');
    await until(() => state() === 'speaking');
    const rows = readRows(chat);
    // Each round adds a request and a reply: two rows after the first, four after the second. The
    // request is therefore always the last but one, and is saved without the word `work`.
    expect(rows).toHaveLength(2 * times);
    expect(rows.at(-2)).toBe('user: Tell me more');
    expect(chat.run.get().isLive).toBe(false);
    // Cuts the spoken reply short, so that the second task doesn't have to wait for its end.
    calls.interrupt();
  }
});

test('the assistant says that a task failed if the user stops it', async () => {
  await call();
  type('work demo slow');
  // The reply must be visibly running before it is stopped, or there would be no task to fail.
  await until(() => readRows(chat)[1]?.includes('1. One'));
  expect(await app.stop(chat)).toBe(true);
  const { spokenIn }: typeof import('@/conversations/calls/spokenRows') =
    require('@/conversations/calls/spokenRows');
  const lastSpoken = () => spokenIn(chat.conversationId.get()).at(-1)?.bubble.text;
  await until(() => lastSpoken() === 'That did not work out.');
});

test('a task waits until its chat has loaded', async () => {
  await call();
  const id = chat.conversationId.get();
  chat.close();
  // Without the cached messages the reopened chat has to load them, which the delay draws out to
  // three seconds, so the task arrives before the chat is ready.
  app.queryClient.removeQueries({ queryKey: ['messages', id] });
  await service.dev('fail', { path: '/conversations/*/messages', delayMs: 3000 });
  chat = app.open(id);
  type('work Tell me more');
  await until(() => readRows(chat)[0] === 'user: Tell me more');
});

test('a task is done in the background, also after a lost connection', async () => {
  await call();
  app.setAppPhase('background');
  await service.fail({ path: '/conversations/*/streaming-status', status: 503, times: 3 });
  type('work demo drop');
  const { spokenIn }: typeof import('@/conversations/calls/spokenRows') =
    require('@/conversations/calls/spokenRows');
  const lastSpoken = () => spokenIn(chat.conversationId.get()).at(-1)?.bubble.text;
  // The app returns to the foreground only after this, so recovery and speech both have to happen
  // in the background.
  await until(() => lastSpoken()?.includes('The first half arrives'));
  app.setAppPhase('active');
});

test('a task is added to the running reply in the background, also after a server error', async () => {
  app.write(chat, { text: 'demo slow' });
  void app.send(chat);
  // The reply has to be running before the call starts, as the task is meant to join it and not to
  // start a run of its own.
  await until(() => readRows(chat)[1]?.includes('1. One'));
  await call();
  app.setAppPhase('background');
  await service.fail({ path: '/session/steer*', status: 500 });
  type('work Faster');
  const task = () => chat.chatRows.get().find(({ text }) => text === 'Faster');
  // The row alone could be just the app's own copy; the receipt in its metadata is what the test
  // waits for.
  await until(() => task()?.metadata?.steer_receipt);
  app.setAppPhase('active');
});

test.each(['another chat', 'another app'])(
  'a task continues while the user is in %s, and the call ends when its chat is deleted',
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
    // Read by the id of the call's conversation, since `chat` is now a different one.
    await until(() => spokenIn(id).at(-1)?.bubble.text?.includes('You wrote'));
    const forgetting: typeof import('@/conversations/messages/forgetConversation') =
      require('@/conversations/messages/forgetConversation');
    // Not awaited: the call and its spoken rows have to be gone as soon as forgetting begins.
    void forgetting.forgetConversation(app.queryClient, id);
    expect([state(), spokenIn(id)]).toEqual(['idle', []]);
  },
);

test('an interrupted assistant is silent at once, and stays silent', async () => {
  await call();
  type('Hello');
  // Enough sound must be queued for the interruption to have something to throw away.
  await until(() => callSound.queuedMs > 500);
  calls.interrupt();
  expect(callSound.queuedMs).toBe(0);
  await until(() => state() === 'listening');
  // Checked again once the call listens, because sound of the interrupted answer may still arrive
  // after the queue was emptied.
  expect(callSound.queuedMs).toBe(0);
});

test("a cancelled call doesn't end the next one", async () => {
  void start();
  // The start must be under way, or `endCall` would have nothing to cancel.
  await until(() => state() !== 'idle');
  calls.endCall();
  await call();
  // Gives leftovers of the cancelled start a second in which they could still close the new call
  // or its sound.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(state()).toBe('listening');
  expect(callSound.isOpen).toBe(true);
});

test('without permission for the background, a call ends there, unless a file picker is open or the screen is shared', async () => {
  const { setVoiceCallPrefs }: typeof import('@/voice/call/callPreferences') =
    require('@/voice/call/callPreferences');
  const { picking }: typeof import('@/composer/attachments/pickerAccess') =
    require('@/composer/attachments/pickerAccess');
  await setVoiceCallPrefs({ background: false });
  await call();
  // Going to the background inside `picking` must not end the call; sharing the screen afterwards
  // needs it alive.
  await picking(async () => app.setAppPhase('background'));
  app.setAppPhase('active');
  expect(await calls.startScreen()).toBe(true);
  app.setAppPhase('background');
  expect(state()).toBe('listening');
  // The shared screen was all that kept the call going in the background, so it ends together with
  // the sharing.
  calls.stopScreen();
  expect(state()).toBe('idle');
  expect(callSound).toMatchObject({ isOpen: false, isSharing: false });
  app.setAppPhase('active');
});

test('without permission for the background, a call also ends there while it is connecting', async () => {
  const { setVoiceCallPrefs }: typeof import('@/voice/call/callPreferences') =
    require('@/voice/call/callPreferences');
  await setVoiceCallPrefs({ background: false });
  void start();
  await until(() => state() === 'connecting');
  app.setAppPhase('background');
  // Time for the connection to complete after all, which must not bring the call back or leave its
  // sound open.
  await new Promise((resolve) => setTimeout(resolve, 3000));
  expect([state(), callSound.isOpen]).toEqual(['idle', false]);
  app.setAppPhase('active');
});

test("a call that was cancelled while its sound was opening doesn't affect the next one", async () => {
  // The sound stays in its opening phase until `sound.open()`, so that events and hanging up can
  // come before that.
  const sound = callSound.openLate();
  void start();
  await until(() => callSound.events);
  calls.endCall();
  // Comes from the sound of the cancelled call. The next call must not take it over as being on
  // hold.
  callSound.events?.onHold(true);
  sound.open();
  await call();
  expect(calls.sharedVoiceCall().held).toBe(false);
});

test('a call shows an error if its sound fails while it is opening', async () => {
  const sound = callSound.openLate();
  void start();
  await until(() => callSound.events);
  // The failure is reported before opening completes, so the later success must not hide it.
  callSound.events?.onEnd(true);
  sound.open();
  await until(() => state() === 'idle');
  expect(chat.toast.current.get()?.text).toBe('The voice call disconnected');
});

test.each([
  // The app gives up after twenty seconds, which the fast clock reaches too late on a busy machine.
  ["the server doesn't answer", { ready: false }, 'Could not connect. Please try again', 500],
  ['the connection is lost', { closes: { code: 1011, when: 'start' } }, 'The voice call disconnected', 0],
])('a call that fails shows the reason: %s', async (_, fault, notice, skippedMs) => {
  await service.dev('calls', fault);
  void start();
  await until(() => {
    // With 500 ms skipped at each poll, forty polls cover the twenty seconds; the lost connection
    // needs no skipping.
    jest.advanceTimersByTime(skippedMs);
    return chat.toast.current.get();
  });
  expect(chat.toast.current.get()?.text).toBe(notice);
  expect(state()).toBe('idle');
  expect(chat.callViewFull.get()).toBe(false);
});

test('a call continues without credits, but ends after other errors', async () => {
  await call();
  type('credits');
  await until(() => chat.toast.current.get()?.text === 'You are out of credits');
  // The state is checked after the toast has appeared, so the error has been handled and the call
  // still listens.
  expect(state()).toBe('listening');
  type('break');
  await until(() => state() === 'idle');
  expect(chat.toast.current.get()?.text).toBe('All lines are busy. Try again later');
});
