/*
 * Drives a chat client against a test service through replies that fail, are stopped, lose their
 * connection or compete with messages from another device. A test sends a "demo" text that selects
 * the kind of reply, waits until the chat's rows or run reach a certain state, acts, and compares
 * the rows. Faults are set with `service.fail` before the request that should meet them. `app` and
 * `chat` are shared variables: a test that starts a second client must assign them, because the
 * cleanup closes whatever they hold.
 */
import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();
let app: ChatClient;
let chat: ReturnType<ChatClient['open']>;

beforeEach(async () => {
  await service.dev('speed', { characters_per_second: 300 });
  app = await startChatClient(service.origins().international);
  chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
});
afterEach(() => {
  jest.restoreAllMocks();
  chat.close();
  app.leave();
});

/**
 * Most tests start this with `void` instead of awaiting it, so that they can watch the reply while
 * it is still running.
 */
const typeAndSend = (text: string) => {
  app.write(chat, { text });
  return app.send(chat);
};
const lastReply = () => chat.chatRows.get().findLast(({ role }) => role === 'assistant');
const sendFromOtherDevice = (text: string) =>
  service.dev('say', { conversation: chat.conversationId.get(), text });
function returnToApp() {
  app.setAppPhase('background');
  app.setAppPhase('active');
}
/**
 * Falsy while there is no reply row, so a chat that hasn't been answered yet doesn't count as
 * settled. One unsaved row, such as a waiting question, is enough to keep it unsettled.
 */
const isSettled = () =>
  !chat.run.get().isLive && lastReply() && chat.chatRows.get().every(({ persisted }) => persisted);

test('a failed reply keeps its text and shows the reason, also after it is saved', async () => {
  void typeAndSend('demo error model_busy');
  await until(() => lastReply()?.errored);
  // Taken before the rows are saved, so that the later comparison shows that saving changed
  // neither the text nor the reason. Only whitespace at the end may be lost.
  const { text, errorKind } = lastReply() ?? {};
  expect(text).toMatch(/^I begin, and then/);
  await until(isSettled);
  expect(lastReply()).toMatchObject({ text: text?.trimEnd(), errorKind, errored: true });
});

test('a reply continues if the server fails to stop it, and stopping can be tried again', async () => {
  void typeAndSend('demo slow');
  await until(() => lastReply()?.text);
  // The request itself succeeds, but `success: false` makes `cancelReply` throw. `stop` then shows
  // a toast, returns false and leaves the run alone, which is why the text must still grow beyond
  // `length`.
  await service.fail({ path: '/session/cancel-by-conversation', status: 200, body: { success: false } });
  expect(await app.stop(chat)).toBe(false);
  expect(chat.toast.current.get()).not.toBeNull();
  const { length } = lastReply()?.text ?? '';
  await until(() => (lastReply()?.text?.length ?? 0) > length);
  expect(await app.stop(chat)).toBe(true);
  await until(isSettled);
  expect(lastReply()?.text).toMatch(/\*\[User stopped\]\*$/);
});

test('a reply can be stopped before the server has received the message', async () => {
  // The delay leaves time to stop while the stream is open but not yet accepted. If the server
  // answers that nothing was active, `cancelReply` waits for the acceptance and then cancels
  // again.
  await service.fail({ path: '/session/run', delayMs: 500 });
  void typeAndSend('demo slow');
  await until(() => chat.run.get().reading);
  expect(await app.stop(chat)).toBe(true);
  await until(isSettled);
  expect(lastReply()?.text).toMatch(/\*\[User stopped\]\*$/);
});

test('after a stopped reply, the reply to another device is streamed', async () => {
  void typeAndSend('demo slow');
  await until(() => lastReply()?.text);
  await app.stop(chat);
  await sendFromOtherDevice('demo slow');
  // The text alone wouldn't be enough, because the stopped reply answers the same demo text and
  // may begin with the same words. Its run is no longer live, so `isLive` tells the two apart.
  await until(() => lastReply()?.text?.startsWith('1. One') && chat.run.get().isLive);
  expect(readRows(chat)).toHaveLength(4);
});

test('a question whose reply was interrupted by another device can be sent again, once', async () => {
  const {
    askAgain,
    questionLeftOpen,
  }: typeof import('@/chat/sending/askAgain') = require('@/chat/sending/askAgain');
  void typeAndSend('demo slow');
  await until(() => lastReply()?.text);
  await sendFromOtherDevice('Something else');
  await until(isSettled);
  // The second row is the reply to the first question. The other device's question and its reply
  // come after it.
  const [, cutOff] = chat.chatRows.get();
  const question = questionLeftOpen(chat.chatRows.get(), cutOff?.id ?? '');
  expect([cutOff?.interrupted, question?.text]).toEqual([true, 'demo slow']);
  if (question) await askAgain(chat, question);
  await until(() => readRows(chat).filter((row) => row === 'user: demo slow').length === 2);
  // Once the question has been sent again, the same cut-off reply no longer has an open question,
  // so it can't be repeated a second time.
  expect(questionLeftOpen(chat.chatRows.get(), cutOff?.id ?? '')).toBeUndefined();
});

test("a typed text answers the assistant's question, unless something is attached to it", async () => {
  void typeAndSend('demo ask');
  await until(() => lastReply()?.tools?.length);
  // With a skill attached, the text becomes a message of its own and the assistant's question
  // stays open, as its `running` step shows. "By train" is then sent without an attachment, so it
  // goes into the reply and gets no user row.
  app.write(chat, { skill: { id: 'brand-voice', name: 'Brand voice' } });
  await typeAndSend('By boat?');
  await until(() => readRows(chat).includes('user: By boat?'));
  expect(lastReply()?.tools?.[0]?.status).toBe('running');
  await typeAndSend('By train');
  expect(chat.draft.get().text).toBe('');
  await until(isSettled);
  expect(lastReply()?.text).toContain('Then we go like this: By train.');
  expect(readRows(chat)).not.toContain('user: By train');
});

test("a waiting message doesn't stop the reply to another device, even without the account feed", async () => {
  void typeAndSend('First');
  await until(isSettled);
  const id = chat.conversationId.get();
  chat.close();
  app.leave();
  // Without the account feed, this client has to find out by other means that the other device's
  // reply is running. "Second" is written offline, so it is still waiting when that reply starts.
  app = await startChatClient(service.origins().international, undefined, { follows: false });
  chat = app.open(id);
  await until(() => chat.historyQuery.get().isSuccess);
  app.setDefinitelyOffline(true);
  await typeAndSend('Second');
  await sendFromOtherDevice('From elsewhere');
  app.setDefinitelyOffline(false);
  await until(() => readRows(chat).includes('user: Second') && isSettled());
  const said = readRows(chat);
  expect(said.filter((row) => row.startsWith('user'))).toEqual([
    'user: First',
    'user: From elsewhere',
    'user: Second',
  ]);
  // Row 3 is the reply to "From elsewhere", after the first question, its reply and the other
  // device's question. Its last line is there only if the waiting message didn't cut it short.
  expect(said[3]).toMatch(/- `demo image`$/);
});

test('a reply is streamed although a reply to another device ended while the message was being stored', async () => {
  void typeAndSend('First');
  await until(isSettled);
  const outbox = app.chatOutbox(chat);
  const { update } = outbox;
  // Holds back the first change to the outbox until a whole exchange from the other device has
  // come and gone, then makes the change. The end of that older reply must not be taken for the
  // end of the new one.
  jest.spyOn(outbox, 'update').mockImplementationOnce(async (change) => {
    await sendFromOtherDevice('From elsewhere');
    await until(() => readRows(chat).includes('user: From elsewhere') && isSettled());
    return update(change);
  });
  void typeAndSend('demo slow');
  await until(() => chat.run.get().isLive && lastReply()?.text?.startsWith('1. One'));
  expect(readRows(chat).slice(2)).toEqual([
    'user: From elsewhere',
    expect.stringContaining('From elsewhere'),
    'user: demo slow',
    expect.stringMatching(/^reply: 1\. One/),
  ]);
});

test('a message that is sent while the reply to another device ends gets its own reply, and is never “Not sent”', async () => {
  void typeAndSend('First');
  await until(isSettled);
  await service.fail({ path: '/conversations/*/streaming-status', delayMs: 3000 });
  await sendFromOtherDevice('From elsewhere');
  const { activityOf } = app;
  // Waits for the gap in which the account's activity already says that the reply has ended, while
  // the chat is still reading it. The delayed status check keeps this gap open long enough to send
  // a message in it.
  await until(() => chat.run.get().reading && !activityOf(chat.conversationId.get())?.isStreaming);
  // The server may save a reply a moment after its end.
  await service.fail({ path: '/conversations/*/messages', status: 200, body: { messages: [] }, times: 6 });
  const outbox = app.chatOutbox(chat).state;
  const seen = new Set<string>();
  // Collects the statuses at each change, since a failed status could appear briefly and be gone
  // by the end. Subscribing before the message is sent makes sure that its first status is seen
  // too.
  const stop = outbox.subscribe(() => {
    for (const { status } of outbox.get().items) seen.add(status);
  });
  await typeAndSend('Second');
  expect(readRows(chat)).toContain('user: Second');
  await until(isSettled);
  stop();
  expect([...seen]).toEqual(['sending']);
  expect(readRows(chat).filter((row) => row.startsWith('user'))).toEqual([
    'user: First',
    'user: From elsewhere',
    'user: Second',
  ]);
});

/**
 * Imitates a connection that dies without an error. After `goSilent`, the reader of a
 * `/session/run` answer gets no more data and no end either. Other requests pass through
 * unchanged, so the chat can still ask for the status or cancel.
 */
function breakableConnection() {
  const { fetch: realFetch } = globalThis;
  let isDead = false;
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const answer = await realFetch(address, options);
    if (!String(address).includes('/session/run') || !answer.body) return answer;
    const connection = new TransformStream<Uint8Array, Uint8Array>({
      transform: (piece, out) => void (isDead || out.enqueue(piece)),
      // The stream closes only after `flush` has finished. A promise that never resolves therefore
      // hides the end of the reply, which would otherwise tell the chat that the connection is
      // over.
      flush: () => (isDead ? new Promise(() => {}) : undefined),
    });
    return new Response(answer.body.pipeThrough(connection), answer);
  });
  return {
    goSilent() {
      isDead = true;
    },
  };
}

/**
 * Asks the server directly, because the chat can't notice the end of a reply on a silent
 * connection. The last message must be the assistant's, and nothing may be streaming any more.
 */
const isSaved = async () => {
  const { messages } = await app.api.getMessagesPage(chat.conversationId.get());
  return (
    messages.at(-1)?.is_user === false &&
    !(await app.api.streamingStatus(chat.conversationId.get())).is_streaming
  );
};

test.each([
  ['the app comes back', 'continues', () => returnToApp()],
  ['the app comes back', 'has ended', () => returnToApp()],
  ['the user stops it', 'has ended', () => app.stop(chat)],
])('a silently lost connection is replaced when %s, while the reply %s', async (_, reply, act) => {
  const connection = breakableConnection();
  void typeAndSend('demo slow');
  await until(() => lastReply()?.text);
  connection.goSilent();
  const { length } = lastReply()?.text ?? '';
  if (reply === 'has ended') {
    await service.dev('speed', { characters_per_second: 60_000 });
    while (!(await isSaved())) await new Promise(setImmediate);
  }
  const actedAt = Date.now();
  await act();
  // A reply that continues must gain more than 60 characters over what was shown when the
  // connection went silent, which takes a new stream. One that has ended must be complete and
  // saved.
  await until(() => (reply === 'has ended' ? isSettled() : (lastReply()?.text?.length ?? 0) > length + 60));
  // Sooner than the timeout for silent streams.
  expect(Date.now() - actedAt).toBeLessThan(20_000);
});

test('after a lost connection, a reply stays unfinished until the server is back, and is then completed', async () => {
  void typeAndSend('demo slow');
  await until(() => lastReply()?.text);
  await service.setOrigin('international', false);
  const cutAt = Date.now();
  // Ends after 40 seconds or as soon as the run stops being live. The check below tells which of
  // the two happened: giving up early would fail it.
  await until(() => Date.now() - cutAt > 40_000 || !chat.run.get().isLive);
  expect(chat.run.get().isLive).toBe(true);
  await service.setOrigin('international', true);
  await service.dev('speed', { characters_per_second: 60_000 });
  await until(isSettled);
  expect(lastReply()).not.toHaveProperty('errored', true);
});

test("a guest can't stop the reply to somebody else", async () => {
  await sendFromOtherDevice('demo slow');
  await until(() => chat.run.get().isLive && lastReply()?.text);
  chat.memberRole.set('member');
  expect(await app.stop(chat, { sendNow: true })).toBe(false);
  // The same running reply can be stopped once the role is changed back, so the first refusal was
  // due to the role and not to a lack of anything to stop.
  chat.memberRole.set('owner');
  expect(await app.stop(chat)).toBe(true);
});

test('a reply whose connection was lost in the background continues when the app is opened again', async () => {
  app.setAppPhase('background');
  await service.fail({ path: '/conversations/*/streaming-status', status: 503, times: 5 });
  void typeAndSend('demo drop');
  await until(() => lastReply()?.text?.startsWith('The first half'));
  // Polls the server until the reply is stored there, so that its second half exists before the
  // app comes back. The chat is still in the background and has shown only the first half.
  for (let ended = false; !ended; ) {
    const { messages } = await app.api.getMessagesPage(chat.conversationId.get());
    ended = messages.at(-1)?.is_user === false;
  }
  app.setAppPhase('active');
  await until(isSettled);
  expect(lastReply()?.text).toMatch(/while nobody listened\.$/);
});
