/*
 * Plays out conversations between chat clients and a live service, and checks that messages arrive
 * in order when a reply is running, the network drops or an app restarts. Most tests share one
 * client in `app`, write through its composer, then compare what the server has saved with the
 * rows on screen. The outbox of a chat shows what is still on its way, and its statuses tell how
 * far a message has come. Timing matters throughout: tests slow the service down to act during a
 * reply, and speed it up to let the reply end.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { changeDevice, refuseWrites } from '@test/device';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { outboxRow } from '@test/outboxRow';
import type * as Keyboard from '@test/platform/screen/keyboard';
import { nextId } from '@/conversations/transcript/localIds';
import { pause } from '@/lib/pause';

fastTime();
const service = liveService();
/**
 * Tests that end the session put a new client in here, so that the hook after each test leaves the
 * one that is current by then.
 */
let app: ChatClient;
type Opened = ReturnType<ChatClient['open']>;

beforeEach(async () => {
  // Set again before each test, because many tests change the speed and don't restore it. At this
  // speed short replies end soon. A test that needs a running reply lowers it first.
  await service.dev('speed', { characters_per_second: 4000 });
  app = await startChatClient(service.origins().international);
});
afterEach(() => app.leave());

/**
 * One string for each outbox item, in outbox order, such as "queued: Second". Comparing the list
 * therefore checks order, status and text at once, and an empty list means that nothing is left to
 * send.
 */
const waiting = (chat: Opened) =>
  app
    .chatOutbox(chat)
    .state.get()
    .items.map(({ status, text }) => `${status}: ${text}`);

/**
 * Puts the text in the draft and sends the draft, as the composer does. The result tells whether
 * the send was accepted, which is also true for a message that is only queued. Callers that don't
 * await it go on while the send is still under way.
 */
const typeAndSend = (chat: Opened, text: string) => {
  app.write(chat, { text });
  return app.send(chat);
};

/**
 * A failed or unconfirmed message stays in the outbox and keeps a chat unsettled, so a test must
 * resolve it before it waits for this. A chat without rows counts as settled, because `every` is
 * true for an empty list.
 */
const isSettled = (chat: Opened) =>
  !chat.run.get().isLive && waiting(chat).length === 0 && chat.chatRows.get().every((row) => row.persisted);

/**
 * Besides returning the user's texts, this compares the screen with the server, replies included,
 * so each call also proves that the two agree. It waits until the outbox is empty and would wait
 * in vain while a message is held there.
 */
async function savedQuestions(chat: Opened) {
  await until(() => isSettled(chat));
  const { messages } = await app.api.getMessagesPage(chat.conversationId.get());
  const saved = messages.map(({ is_user, content }) => `${is_user ? 'user' : 'reply'}: ${content}`);
  expect(readRows(chat)).toEqual(saved.map((text) => text.trimEnd()));
  // Six characters are cut because "user: " is that long: "user: First" becomes "First".
  return saved.filter((text) => text.startsWith('user')).map((text) => text.slice(6));
}

/**
 * Returns as soon as some reply text is there, so the reply may still be running. Tests that need
 * it finished call `savedQuestions` next. A short prompt such as "First" has 5 characters, so its
 * own row doesn't end the wait for more than 10.
 */
async function openWithReply(prompt: string): Promise<Opened> {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  void typeAndSend(chat, prompt);
  await until(() => (chat.chatRows.get().at(-1)?.text ?? '').length > 10);
  return chat;
}

test('a message that is sent during a reply is added to that reply', async () => {
  // Slow enough that the reply is still being written when the second message is sent. Otherwise
  // that message would start a turn of its own.
  await service.dev('speed', { characters_per_second: 300 });
  const chat = await openWithReply('Say this again and again, please, so that it takes a while');
  expect(await typeAndSend(chat, 'And this')).toBe(true);
  // Row 0 is the question and row 1 its reply. The added message is listed in the `steers` of the
  // reply, and only then may the reply be sped up to its end.
  await until(() => chat.chatRows.get()[1]?.steers?.length === 1);
  await service.dev('speed', { characters_per_second: 20_000 });
  expect(await savedQuestions(chat)).toHaveLength(2);
  expect(readRows(chat).filter((row) => row.startsWith('reply'))).toHaveLength(1);
  chat.close();
});

test("two people who write at the same moment don't stop each other's reply", async () => {
  const ben = await startChatClient(service.origins().international, 'ben@example.com');
  const chats = [app.open(SEEDED_CHATS.shared), ben.open(SEEDED_CHATS.shared)] as const;
  await until(() => chats.every((chat) => isSettled(chat) && chat.memberRole.get() !== null));
  // The shared chat already has rows, so the test counts from here and compares only what comes
  // after.
  const before = chats[0].chatRows.get().length;
  await service.dev('speed', { characters_per_second: 60 });
  expect(
    await Promise.all([
      typeAndSend(chats[0], 'Hello from Anna'),
      ben.send(chats[1], { text: 'And from Ben' }),
    ]),
  ).toEqual([true, true]);
  await until(() => chats.every((chat) => chat.chatRows.get().some(({ steers }) => steers?.length)));
  await service.dev('speed', { characters_per_second: 20_000 });
  // Three new rows are two questions and a single reply, since the later message joins the reply
  // to the earlier one. Two separate replies would give four.
  await until(() => chats.every((chat) => isSettled(chat) && chat.chatRows.get().length === before + 3));
  const [ofAnna, ofBen] = chats.map((chat) => readRows(chat).slice(before));
  expect(ofAnna).toEqual(ofBen);
  // Either message may reach the server first, so the texts are sorted before they are compared.
  // The line above has already checked that both clients show the same order.
  expect(ofAnna?.filter((row) => row.startsWith('user')).sort()).toEqual([
    'user: And from Ben',
    'user: Hello from Anna',
  ]);
  expect(chats[0].chatRows.get().some(({ interrupted }) => interrupted)).toBe(false);
  for (const chat of chats) chat.close();
  ben.leave();
});

test('a double tap sends one message', async () => {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  // Both calls are made before either is awaited, so the second starts while the first is under
  // way. It resolves to false instead of failing, and its text isn't kept for later.
  const taps = [app.send(chat, { text: 'Go on' }), app.send(chat, { text: 'Go on' })];
  expect(await Promise.all(taps)).toEqual([true, false]);
  expect(await savedQuestions(chat)).toEqual(['Go on']);
  chat.close();
});

test('a second question to a bot that is writing gets its own reply', async () => {
  await service.dev('speed', { characters_per_second: 60 });
  const chat = app.open(SEEDED_CHATS.botDm);
  await until(() => chat.historyQuery.get().isSuccess && chat.record.get() !== null);
  void typeAndSend(chat, 'The first question');
  // The bot repeats the question in its reply. Once this much of it is visible, the first reply
  // has begun, and at 60 characters per second it is still being written when the second question
  // goes out.
  await until(() => readRows(chat).some((row) => row.startsWith('reply: You asked: The f')));
  void typeAndSend(chat, 'The second');
  await until(() => (chat.chatRows.get().at(-1)?.text ?? '').includes('asked: The sec'));
  const rows = readRows(chat).filter((row) => !row.endsWith('flats.'));
  // The first 22 characters are enough to tell the rows apart and don't depend on how far the
  // replies have come: "reply: You asked: The " is exactly 22 long and ends before the part in
  // which the two replies differ.
  expect(rows.map((row) => row.slice(0, 22))).toEqual([
    'user: The first questi',
    'reply: You asked: The ',
    'user: The second',
    'reply: You asked: The ',
  ]);
  await service.dev('speed', { characters_per_second: 20_000 });
  expect((await savedQuestions(chat)).slice(-2)).toEqual(['The first question', 'The second']);
  chat.close();
});

test('messages are sent in order although the first one takes long', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const chat = await openWithReply('Say this again and again, please, so that it takes a while');
  // Applies to one steer request only. "First" is therefore held up for half a second, while the
  // request for "Second" could overtake it if the client didn't keep them in order.
  await service.dev('fail', { path: '/session/steer', method: 'POST', times: 1, delayMs: 500 });
  void typeAndSend(chat, 'First');
  // Waits until the first send has taken its text from the draft. Writing "Second" earlier would
  // replace a text that is still being sent, and a send during another one's start can be refused
  // like a double tap.
  await until(() => !chat.startingSend.get() && chat.draft.get().text === '');
  expect(await typeAndSend(chat, 'Second')).toBe(true);
  await service.dev('speed', { characters_per_second: 20_000 });
  expect((await savedQuestions(chat)).slice(1)).toEqual(['First', 'Second']);
  chat.close();
});

describe('a steered message that the server holds back', () => {
  let chat: Opened;
  let id: string;
  // Undefined once the row is gone or has no receipt. The tests follow it from "held" to
  // "steered".
  const delivery = () => chat.chatRows.get().find((row) => row.id === id)?.metadata?.steer_receipt?.delivery;

  beforeEach(async () => {
    await service.dev('speed', { characters_per_second: 300 });
    chat = await openWithReply('demo hold');
    await typeAndSend(chat, 'Wait');
    // The steered message is the last user row at this point, below "demo hold". Its id is what
    // the tests pass on to act on it.
    id = chat.chatRows.get().findLast(({ role }) => role === 'user')?.id ?? '';
    await until(() => delivery() === 'held');
  });
  afterEach(() => chat.close());

  test('is added to the reply when the user taps "now"', async () => {
    await app.steerAction(chat, id, 'now');
    expect(delivery()).toBe('steered');
    await service.dev('speed', { characters_per_second: 20_000 });
    expect(await savedQuestions(chat)).toEqual(['demo hold', 'Wait']);
  });

  test('returns to the composer when the user withdraws it, below the text typed since', async () => {
    // The trailing space is there on purpose: the withdrawn text goes on a new line and the space
    // is dropped, so "Meanwhile " and "Wait" become "Meanwhile\nWait".
    app.write(chat, { text: 'Meanwhile ' });
    await app.steerAction(chat, id, 'withdraw');
    expect(chat.draft.get().text).toBe('Meanwhile\nWait');
    await service.dev('speed', { characters_per_second: 20_000 });
    expect(await savedQuestions(chat)).toEqual(['demo hold']);
  });

  test('can be withdrawn completely although the app ended before it was confirmed', async () => {
    const skill = { id: 'brand-voice', name: 'Brand voice' };
    const message = outboxRow('m1', { status: 'unconfirmed', text: 'And this', skill });
    await app.chatOutbox(chat).update(() => [message]);
    // Sends the message under the id of the outbox row, but past the outbox. The server then has
    // "m1" while the device still calls it unconfirmed, which is the state after an app ends
    // between the request and its answer.
    await app.api.steerSession(chat.conversationId.get(), 'And this', [], 'm1', '', message.selection);
    await app.steerAction(chat, 'm1', 'withdraw');
    expect(chat.draft.get()).toMatchObject({ text: 'And this', skill });
    expect(waiting(chat)).toEqual([]);
  });

  test('can be withdrawn with its files on another device', async () => {
    const { offerFile }: typeof import('@test/platform/files/fileSystem') =
      require('@/platform/files/fileSystem');
    const notes = { uri: 'content://notes', name: 'notes.txt', mime: 'text/plain', isImage: false };
    offerFile(notes.uri, 'low tide at six');
    app.write(chat, { files: [notes] });
    await until(() => !app.isUploading(chat));
    await typeAndSend(chat, 'See this');
    changeDevice();
    const other = await startChatClient(service.origins().international);
    const there = other.open(chat.conversationId.get());
    // The second client has only the conversation to go by, so it finds the message by its text
    // and waits until the receipt has loaded too. `until` returns the row that was found.
    const held = await until(() =>
      there.chatRows.get().find(({ text, metadata }) => text === 'See this' && metadata?.steer_receipt),
    );
    await other.steerAction(there, held.id, 'withdraw');
    expect(there.draft.get()).toMatchObject({ text: 'See this', files: [{ name: 'notes.txt' }] });
    // Required at this point, so that it comes from the module registry as it is after the second
    // client has started. Reading through the uri in the draft proves that the content came along
    // and not just the name.
    const { readText }: typeof import('@/platform/files/fileSystem') = require('@/platform/files/fileSystem');
    expect(await readText(there.draft.get().files[0]?.uri ?? '')).toBe('low tide at six');
    there.close();
    other.leave();
  });

  test('gets its own reply although the app was closed when the running reply ended', async () => {
    chat.close();
    app.leave();
    // The reply runs to its end while no client is there to see it. The new client has to learn
    // from the server that the held message got a turn of its own.
    await service.dev('speed', { characters_per_second: 20_000 });
    app = await startChatClient(service.origins().international);
    chat = app.open(chat.conversationId.get());
    await until(() => readRows(chat).filter((row) => row.startsWith('reply')).length === 2);
    expect(await savedQuestions(chat)).toEqual(['demo hold', 'Wait']);
  });

  test('is queued if the server returns it in the moment in which it is held back', async () => {
    const {
      STEER_RETURNED_EVENT,
    }: typeof import('@/conversations/activity/chatEvents') = require('@/conversations/activity/chatEvents');
    const {
      steerRecords,
    }: typeof import('@/chat/outbox/steerRecords') = require('@/chat/outbox/steerRecords');
    const conversationId = chat.conversationId.get();
    // Bound to the method of `Map` itself, because the `set` of this object is replaced below and
    // would otherwise call itself without end.
    const addRecord = Map.prototype.set.bind(steerRecords);
    Object.assign(steerRecords, {
      set(messageId: string, record: unknown) {
        addRecord(messageId, record);
        const returned = { conversationId, messageIds: [messageId], stopped: false };
        // A microtask runs as soon as the current code has finished, before timers and network
        // events. The return is thus announced right after the record was stored, while the send
        // that stored it may still be going on.
        queueMicrotask(() => STEER_RETURNED_EVENT.emit(returned));
      },
    });
    await typeAndSend(chat, 'And this');
    expect(waiting(chat)).toEqual(['queued: And this']);
  });

  test('stands above the next one also while it gets its own reply', async () => {
    await typeAndSend(chat, 'And this');
    const shownRows: string[][] = [];
    // Each change of the rows is recorded, because a wrong order might show only for a moment and
    // be gone when the chat has settled.
    chat.chatRows.subscribe(() => shownRows.push(readRows(chat)));
    await service.dev('speed', { characters_per_second: 20_000 });
    await until(() => readRows(chat).filter((row) => row.startsWith('reply')).length === 3);
    expect(await savedQuestions(chat)).toEqual(['demo hold', 'Wait', 'And this']);
    // A missing row has index -1. Without "Wait" the comparison is false, as it should be, but
    // without "And this" it would be true for no reason, which is why the check below first asks
    // whether that row is there.
    const isSwapped = (rows: string[]) => rows.indexOf('user: Wait') > rows.indexOf('user: And this');
    expect(shownRows.filter((rows) => rows.includes('user: And this') && isSwapped(rows))).toEqual([]);
  });

  test.each([
    ['edited', ['demo hold', 'Wait', 'And that']],
    ['removed', ['demo hold', 'Wait']],
  ])('can be %s while an earlier one gets its own reply', async (change, questions) => {
    const {
      outboxTrayRows,
    }: typeof import('@/chat/outbox/outboxViews') = require('@/chat/outbox/outboxViews');
    await typeAndSend(chat, 'And this');
    await service.dev('speed', { characters_per_second: 20_000 });
    // In this state the held message is being answered in its own turn while the next one still
    // waits. Acting earlier would find "And this" not yet queued, and acting later would find it
    // sent.
    await until(() => chat.run.get().isLive && waiting(chat).join() === 'queued: And this');
    const { items } = app.chatOutbox(chat).state.get();
    const shown = { rows: chat.chatRows.get(), isLive: true, withdrawing: chat.withdrawingIds.get() };
    const [next] = outboxTrayRows(items, shown);
    if (!next) throw new Error('It is not in the tray');
    if (change === 'edited') {
      // Editing returns the text to the composer, where it is replaced and sent again. The list of
      // questions then shows that the new text took the old one's place.
      await app.editQueued(chat, next);
      await typeAndSend(chat, 'And that');
    } else await app.removeQueued(chat, next);
    await until(() => isSettled(chat));
    expect(readRows(chat).filter((row) => row.startsWith('user'))).toEqual(
      questions.map((text) => `user: ${text}`),
    );
  });

  test('gets its own reply when the running reply ends', async () => {
    await service.dev('speed', { characters_per_second: 20_000 });
    await until(() => readRows(chat).filter((row) => row.startsWith('reply')).length === 2);
    expect(await savedQuestions(chat)).toEqual(['demo hold', 'Wait']);
  });
});

test('messages written offline are sent in order when the network is back', async () => {
  const chat = await openWithReply('First');
  await savedQuestions(chat);
  app.setDefinitelyOffline(true);
  // A send without a network still resolves to true, because being stored in the outbox counts as
  // accepted.
  for (const text of ['Second', 'Third']) expect(await typeAndSend(chat, text)).toBe(true);
  expect(waiting(chat)).toEqual(['queued: Second', 'queued: Third']);
  app.setDefinitelyOffline(false);
  expect(await savedQuestions(chat)).toEqual(['First', 'Second', 'Third']);
  // Each is moved to the top when its turn begins.
  expect(chat.chatRows.get().find(({ id }) => id === chat.pin?.id)?.text).toBe('Third');
  chat.close();
});

test("messages don't overtake one whose file is still being uploaded when its chat is opened again", async () => {
  const first = await openWithReply('First');
  await savedQuestions(first);
  const { offerFile }: typeof import('@test/platform/files/fileSystem') =
    require('@/platform/files/fileSystem');
  const pick = (name: string) => {
    const uri = `content://${name}`;
    offerFile(uri, 'a boat');
    return { uri, name, mime: 'text/plain', isImage: false };
  };
  app.setDefinitelyOffline(true);
  app.write(first, { files: [pick('film.txt')] });
  await typeAndSend(first, 'See this');
  // Holds up one upload, that of "film.txt", for 140 seconds. The file picked later isn't
  // affected, so its message would be ready first and could overtake.
  await service.dev('fail', { path: '/sandbox/*/files/upload', times: 1, delayMs: 140_000 });
  app.setDefinitelyOffline(false);
  await until(() => waiting(first).includes('sending: See this'));
  first.close();
  await pause(50_000);

  const chat = app.open(first.conversationId.get());
  await until(() => chat.historyQuery.get().isSuccess);
  app.write(chat, { files: [pick('plan.txt')] });
  await until(() => !app.isUploading(chat));
  await typeAndSend(chat, 'What is it?');
  // With the 50 seconds from before, about 110 of the 140 seconds are over, so the first file is
  // still on its way when the last message is sent. All three must then go out in the order in
  // which they were written.
  await pause(60_000);
  await typeAndSend(chat, 'And whose?');
  await until(() => isSettled(chat));
  const questions = readRows(chat).filter((row) => row.startsWith('user'));
  expect(questions).toEqual(['user: First', 'user: See this', 'user: What is it?', 'user: And whose?']);
  chat.close();
});

test('the keyboard closes when a message is sent, queued, or answers a question', async () => {
  const { keyboard, setKeyboard }: typeof Keyboard = require('@/platform/screen/keyboard');
  const open = () => setKeyboard({ height: 300, screenY: 500 });
  open();
  const chat = await openWithReply('demo ask');
  expect(keyboard.frame()).toBeNull();
  // A running tool in the last row means that the reply has asked its question and waits. What is
  // sent now is an answer to it, not an ordinary message.
  await until(
    () =>
      chat.chatRows
        .get()
        .at(-1)
        ?.tools?.some(({ status }) => status === 'running') ?? false,
  );
  open();
  expect(await typeAndSend(chat, 'An answer')).toBe(true);
  expect(keyboard.frame()).toBeNull();
  await savedQuestions(chat);
  app.setDefinitelyOffline(true);
  open();
  await typeAndSend(chat, 'Later');
  expect(keyboard.frame()).toBeNull();
  app.setDefinitelyOffline(false);
  await savedQuestions(chat);
  chat.close();
});

test('a waiting message is sent once although two screens show its chat', async () => {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  await typeAndSend(chat, 'First');
  await until(() => isSettled(chat));
  const other = app.open(chat.conversationId.get());
  await until(() => isSettled(other));
  app.setDefinitelyOffline(true);
  await typeAndSend(chat, 'Later');
  // The spy still lets requests through. It is set before the network returns, so it counts just
  // the requests that the waiting message causes, not the one for "First".
  const asked = jest.spyOn(globalThis, 'fetch');
  app.setDefinitelyOffline(false);
  // Four rows are two questions and two replies. Both screens have to show them before the
  // requests are counted, so that a second send from the other screen would have had its chance.
  await until(() => readRows(chat).length === 4 && readRows(other).length === 4);
  expect(await savedQuestions(chat)).toEqual(['First', 'Later']);
  const turns = asked.mock.calls.filter(([call]) => String(call).includes('/session/run'));
  asked.mockRestore();
  expect(turns).toHaveLength(1);
  for (const opened of [chat, other]) opened.close();
});

test('a message written while the server is down is sent when it is back', async () => {
  const first = await openWithReply('First');
  await savedQuestions(first);
  first.close();
  const id = first.conversationId.get();
  // Without the cached history, the reopened chat has to load it from the server, which refuses.
  // The message is then written in a chat whose history is unknown.
  app.queryClient.clear();
  await service.fail({ path: `/conversations/${id}/messages`, status: 503, times: 3 });
  const chat = app.open(id);
  void typeAndSend(chat, 'Second');
  await until(() => waiting(chat).includes('queued: Second'));
  expect(chat.draft.get().text).toBe('');
  await app.queryClient.refetchQueries({ queryKey: ['messages', id] });
  expect(await savedQuestions(chat)).toEqual(['First', 'Second']);
  chat.close();
});

test("a message that the device can't store returns to the composer", async () => {
  const chat = await openWithReply('First');
  await savedQuestions(chat);
  app.setDefinitelyOffline(true);
  // Only the outbox can't be written. The draft can still be stored, so the text has somewhere to
  // return to.
  refuseWrites((target) => target.includes('outbox'));
  expect(await typeAndSend(chat, 'Second')).toBe(false);
  refuseWrites(null);
  expect([chat.draft.get().text, waiting(chat)]).toEqual(['Second', []]);
  app.setDefinitelyOffline(false);
  // Sends without writing anything first, which works only if the returned text is a complete
  // draft again.
  expect(await app.send(chat)).toBe(true);
  expect(await savedQuestions(chat)).toEqual(['First', 'Second']);
  chat.close();
});

test('a waiting message that is being edited is complete when its chat is opened again', async () => {
  const first = await openWithReply('First');
  await savedQuestions(first);
  const quote = { mid: first.chatRows.get().at(-1)?.id ?? '', name: 'AI', text: 'First' };
  app.setDefinitelyOffline(true);
  // The quote is written first and the text after it. Writing one field leaves the others of the
  // draft as they are, so both end up in the same message.
  app.write(first, { replyTo: quote });
  await typeAndSend(first, 'And this?');
  const [message] = app.chatOutbox(first).state.get().items;
  if (!message) throw new Error('Nothing waits');
  await app.editQueued(first, message);
  first.close();

  const chat = app.open(first.conversationId.get());
  await until(() => chat.draft.get().replyTo);
  expect([chat.draft.get().text, chat.draft.get().replyTo]).toEqual(['And this?', quote]);
  app.setDefinitelyOffline(false);
  await until(() => chat.historyQuery.get().isSuccess);
  await app.send(chat);
  const said = await savedQuestions(chat);
  // The quote travels inside the message, in front of the text, so the saved question isn't equal
  // to what was typed.
  expect(said[1]).toMatch(/^<qelreply>.*And this\?$/);
  chat.close();
});

// Both ways give up the edit after "Changed" was typed. The message must then go out with its old
// text and in its old place, before "Third", and nothing of the edit may stay in the composer.
test.each<[string, (chat: Opened) => void]>([
  ['leaves the chat with an empty composer', (chat) => app.write(chat, { text: '' })],
  ['cancels the edit', (chat) => app.cancelEdit(chat)],
])('an edited waiting message is sent unchanged when the user %s', async (_, end) => {
  const first = await openWithReply('First');
  await savedQuestions(first);
  app.setDefinitelyOffline(true);
  for (const text of ['Second', 'Third']) await typeAndSend(first, text);
  const [message] = app.chatOutbox(first).state.get().items;
  if (!message) throw new Error('Nothing waits');
  await app.editQueued(first, message);
  app.write(first, { text: 'Changed' });
  end(first);
  first.close();
  app.setDefinitelyOffline(false);
  const chat = app.open(first.conversationId.get());
  expect(await savedQuestions(chat)).toEqual(['First', 'Second', 'Third']);
  expect(chat.draft.get().text).toBe('');
  chat.close();
});

test('messages behind a refused one wait until it is edited or removed', async () => {
  const chat = await openWithReply('First');
  await savedQuestions(chat);
  await typeAndSend(chat, 'demo refuse');
  await until(() => waiting(chat).includes('failed: demo refuse'));
  app.setDefinitelyOffline(true);
  await typeAndSend(chat, 'Behind it');
  app.setDefinitelyOffline(false);
  const [refused] = app.chatOutbox(chat).state.get().items;
  if (!refused) throw new Error('The refused message is gone');
  expect(await app.editQueued(chat, refused)).toBe(true);
  // The edited message takes the place of the refused one, so "Please" goes out before "Behind
  // it", although it was written later.
  await typeAndSend(chat, 'Please');
  expect(await savedQuestions(chat)).toEqual(['First', 'Please', 'Behind it']);
  chat.close();
});

describe('an unconfirmed message', () => {
  let chat: Opened;
  // Replaces the whole outbox with one message whose text is always "First". The id decides the
  // case: that of the first row is known to the server, while a new one stands for a message that
  // got lost.
  async function addUnconfirmed(id: string) {
    const message = outboxRow(id, { status: 'unconfirmed', text: 'First' });
    await app.chatOutbox(chat).update(() => [message]);
    return message;
  }
  const firstId = () => chat.chatRows.get()[0]?.id ?? '';
  beforeEach(async () => {
    chat = await openWithReply('First');
    await savedQuestions(chat);
  });
  afterEach(() => {
    app.setDefinitelyOffline(false);
    chat.close();
  });

  test("can't be edited if the server has received it", async () => {
    expect(await app.editQueued(chat, await addUnconfirmed(firstId()))).toBe(false);
    // The composer stays empty too. If the text returned there, the user could send a message a
    // second time that the server already has.
    expect(chat.draft.get().text).toBe('');
    expect(await savedQuestions(chat)).toEqual(['First']);
  });

  test.each([
    { outcome: 'once the server has answered that it is missing', hasArrived: false, faults: 2 },
    { outcome: 'unless the server has it', hasArrived: true, faults: 0 },
  ])('is sent again after a reconnect, $outcome', async ({ hasArrived, faults }) => {
    app.setDefinitelyOffline(true);
    await addUnconfirmed(hasArrived ? firstId() : 'u-lost');
    app.setDefinitelyOffline(false);
    const path = `/conversations/${chat.conversationId.get()}/messages`;
    // A failed request says nothing about whether the message arrived. Two failures in a row check
    // that the client asks again instead of taking an error for "missing" and sending.
    if (faults) await service.fail({ path, status: 500, times: faults });
    app.noteReconnect();
    expect(await savedQuestions(chat)).toEqual(hasArrived ? ['First'] : ['First', 'First']);
  });

  test('is sent again when its chat is opened after a reconnect', async () => {
    await addUnconfirmed(nextId('u'));
    chat.close();
    chat = app.open(chat.conversationId.get());
    expect(await savedQuestions(chat)).toEqual(['First', 'First']);
  });

  test('waits for a tap if another device has written in the chat since', async () => {
    await addUnconfirmed(nextId('u'));
    chat.close();
    const conversation = chat.conversationId.get();
    await service.dev('say', { conversation, text: 'First, at the desk' });
    chat = app.open(conversation);
    await until(() => readRows(chat).includes('user: First, at the desk') && !chat.run.get().isLive);
    // Nothing should happen here, so there is no event to wait for. The pause gives a wrong send
    // the time to show itself.
    await pause(5000);
    expect(waiting(chat)).toEqual(['unconfirmed: First']);
    await app.chatOutbox(chat).update(() => []);
  });

  test('waits for a tap if this device has written in the chat since', async () => {
    await addUnconfirmed('u-lost');
    await typeAndSend(chat, 'First, once more');
    await until(() => !chat.run.get().isLive && waiting(chat).length === 1);
    app.noteReconnect();
    await pause(5000);
    expect(waiting(chat)).toEqual(['unconfirmed: First']);
    const [lost] = app.chatOutbox(chat).state.get().items;
    // An unconfirmed message would keep the chat from settling, so it is removed before the saved
    // questions are read.
    if (lost) await app.removeQueued(chat, lost);
    expect(await savedQuestions(chat)).toEqual(['First', 'First, once more']);
  });

  test.each([
    {
      outcome: 'waits for a tap if the server has the old one',
      hasArrived: true,
      left: ['queued: First, please'],
      said: ['First'],
    },
    {
      outcome: "is sent if the server doesn't have the old one",
      hasArrived: false,
      left: [],
      said: ['First', 'First, please'],
    },
  ])('can be edited offline: the new text $outcome', async ({ hasArrived, left, said }) => {
    app.setDefinitelyOffline(true);
    const message = await addUnconfirmed(hasArrived ? firstId() : 'u-lost');
    expect(await app.editQueued(chat, message)).toBe(true);
    await typeAndSend(chat, 'First, please');
    app.setDefinitelyOffline(false);
    // Each question has one reply, so there are 2 rows if the new text is held back and 4 if it
    // was sent. The wait below is also met by an empty outbox, so it fits both cases.
    await until(() => readRows(chat).length === 2 * said.length && !chat.run.get().isLive);
    await until(() =>
      app
        .chatOutbox(chat)
        .state.get()
        .items.every((item) => item.restoreBlocked),
    );
    expect(waiting(chat)).toEqual(left);
    const [held] = app.chatOutbox(chat).state.get().items;
    // Stands for the tap. After it both cases end with the same two questions, whether the new
    // text was held back or not.
    if (held) await app.sendQueuedNow(chat, held);
    expect(await savedQuestions(chat)).toEqual(['First', 'First, please']);
  });
});

test('a refused steered message is shown only in the tray, also if its chat was opened again meanwhile', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const first = await openWithReply('demo slow');
  await service.fail({ path: '/session/steer', status: 400, delayMs: 500 });
  void typeAndSend(first, 'Now');
  // The message appears among the rows before the server has answered. Closing the chat now means
  // that the refusal, half a second after the request, arrives when this screen is gone.
  await until(() => readRows(first).includes('user: Now'));
  first.close();
  const chat = app.open(first.conversationId.get());
  await until(() => waiting(chat).includes('failed: Now'));
  await until(() => chat.historyQuery.get().isSuccess);
  expect(readRows(chat)).not.toContain('user: Now');
  chat.close();
});

test.each([
  { answer: "doesn't tell whether it has the message", headers: undefined, status: 'unconfirmed' },
  {
    answer: 'tells that it refused the message',
    headers: { 'X-QEL-Message-Accepted': '0' },
    status: 'failed',
  },
])(
  'a lost message is kept once although another device gets a reply: the server $answer',
  async ({ headers, status }) => {
    const chat = await openWithReply('First');
    await savedQuestions(chat);
    await service.dev('speed', { characters_per_second: 100 });
    await service.fail({ path: '/session/run', status: 400, headers, delayMs: 300 });
    void typeAndSend(chat, 'Lost');
    await until(() => readRows(chat).includes('user: Lost'));
    await service.dev('say', { conversation: chat.conversationId.get(), text: 'From elsewhere' });
    await until(() => !chat.run.get().isLive && readRows(chat).includes('user: From elsewhere'));
    expect(waiting(chat)).toEqual([`${status}: Lost`]);
    expect(readRows(chat)).not.toContain('user: Lost');
    // The lost message stays in the outbox, so `isSettled` would wait in vain. This checks just
    // the rows.
    await until(() => chat.chatRows.get().every((row) => row.persisted));
    chat.close();
  },
);

test('a message that is sent when the sign-in expires waits for the next sign-in', async () => {
  const chat = await openWithReply('First');
  await savedQuestions(chat);
  // The refresh has to fail as well. If only the run were refused, the client could renew its
  // sign-in and send the message without the user noticing.
  await service.fail({ path: '/session/run', status: 401 }, { path: '/auth/refresh', status: 401 });
  void typeAndSend(chat, 'Second');
  await until(() => app.session.getUserId() === null && !waiting(chat).includes('sending: Second'));
  chat.close();

  app = await startChatClient(service.origins().international);
  const again = app.open(chat.conversationId.get());
  await until(() => readRows(again).includes('user: Second'));
  expect(await savedQuestions(again)).toEqual(['First', 'Second']);
  again.close();
});

test('"send now" on a waiting message stops the running reply', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const chat = await openWithReply('demo slow');
  // While steering is refused, the message can't join the running reply and has to wait in the
  // queue, where "send now" is offered.
  await service.fail({ path: '/session/steer', status: 409, times: 8 });
  await typeAndSend(chat, 'Now');
  await until(() => waiting(chat).includes('queued: Now'));
  const [message] = app.chatOutbox(chat).state.get().items;
  if (!message) throw new Error('Nothing waits');
  await app.sendQueuedNow(chat, message);
  expect(await savedQuestions(chat)).toEqual(['demo slow', 'Now']);
  expect(readRows(chat)[1]).toContain('*[User stopped]*');
  chat.close();
});

describe('regenerating the last reply', () => {
  let chat: Opened;
  const lastReply = () => chat.chatRows.get().findLast(({ role }) => role === 'assistant')?.id ?? '';
  beforeEach(async () => {
    chat = await openWithReply('First');
    await savedQuestions(chat);
  });
  afterEach(() => chat.close());

  test('shows the old reply until the new one begins', async () => {
    const old = chat.chatRows.get().at(-1)?.text;
    const shown: (string | undefined)[] = [];
    const stop = chat.chatRows.subscribe(() => {
      const reply = chat.chatRows.get()[1];
      const replaced = chat.replacedReply.get();
      // Records what the user sees: the text of the reply or, while that is empty, the old text if
      // it belongs to this very row. Undefined means a moment with nothing to show, and the test
      // allows none.
      shown.push(reply?.text || (replaced?.newRowId === reply?.id ? replaced?.reply.text : undefined));
    });
    expect(await app.regenerate(chat, lastReply())).toBe(true);
    expect(await savedQuestions(chat)).toEqual(['First']);
    stop();
    expect(readRows(chat)).toHaveLength(2);
    expect(shown).not.toContain(undefined);
    expect(shown).toContain(old);
  });

  test('answers the edited question', async () => {
    expect(await app.regenerate(chat, lastReply(), 'Second')).toBe(true);
    expect(await savedQuestions(chat)).toEqual(['Second']);
  });

  test('shows the saved reply if the reply failed only on this device', async () => {
    // Marks the reply as failed in this client's rows alone. The server still has it complete, so
    // regenerating finds nothing to replace, returns false and clears the mark without a message
    // to the user.
    chat.chatRows.set(chat.chatRows.get().map((row) => ({ ...row, errored: row.role === 'assistant' })));
    expect(await app.regenerate(chat, lastReply())).toBe(false);
    expect(chat.chatRows.get()[1]?.errored).toBeFalsy();
    expect(chat.toast.current.get()).toBeNull();
  });

  test('keeps the old reply if the server refuses, until the question is answered again', async () => {
    const old = chat.chatRows.get().at(-1)?.text;
    await service.fail({ path: '/session/run', status: 400 });
    await app.regenerate(chat, lastReply());
    const {
      unreplacedTurns,
    }: typeof import('@/chat/outbox/outboxViews') = require('@/chat/outbox/outboxViews');
    const unansweredQuestions = () =>
      unreplacedTurns(app.chatOutbox(chat).state.get().items, chat.chatRows.get());
    // `until` hands back the last value of the condition, which is the list itself, so its only
    // entry can be taken from it directly.
    const [question] = await until(
      () => !chat.run.get().isLive && unansweredQuestions().length === 1 && unansweredQuestions(),
    );
    expect(question).toMatchObject({ status: 'failed', text: 'First', oldReply: { text: old } });
    if (question) await app.sendQueuedNow(chat, question);
    expect(await savedQuestions(chat)).toEqual(['First']);
    expect(unansweredQuestions()).toEqual([]);
  });

  describe('when the connection is lost', () => {
    const loseConnection = async (isDeletedOnServer: boolean) => {
      const path = `/conversations/${chat.conversationId.get()}/messages`;
      await service.fail(
        { path: '/session/regenerate', drop: isDeletedOnServer ? 5 : true },
        { path, status: 500, times: 1 },
      );
    };

    test.each([true, false])(
      'the question is kept, whether or not the server has deleted it: %s',
      async (isDeletedOnServer) => {
        const old = lastReply();
        await loseConnection(isDeletedOnServer);
        expect(await app.regenerate(chat, old)).toBe(false);
        expect(waiting(chat)).toEqual(['unconfirmed: First']);
        app.noteReconnect();
        await until(() => !waiting(chat).length && chat.chatRows.get().length === 2);
        expect(await savedQuestions(chat)).toEqual(['First']);
        // The id tells the two outcomes apart. If the server had deleted the question, it was
        // asked again and has a new reply. Otherwise the old reply is still there and nothing was
        // sent.
        expect(lastReply() === old).toBe(!isDeletedOnServer);
      },
    );

    test('an edited question stays in its editor, and moves to the composer if the server has deleted the question', async () => {
      await loseConnection(true);
      expect(await app.regenerate(chat, lastReply(), 'Second')).toBe(false);
      expect(chat.editTarget.get()).toMatchObject({
        originalText: 'Second',
        error: expect.stringContaining('connection'),
      });
      app.noteReconnect();
      void app.queryClient.refetchQueries({ queryKey: ['messages'] });
      await until(() => chat.draft.get().text === 'Second');
      expect(waiting(chat)).toEqual([]);
    });
  });

  test('also shows a reply that another device gets meanwhile', async () => {
    await service.dev('speed', { characters_per_second: 300 });
    await service.fail({ path: '/session/regenerate', status: 500, delayMs: 2500 });
    const regenerated = app.regenerate(chat, lastReply());
    // Sent within the 2.5 seconds that the refusal takes. When the attempt fails, the client must
    // not go back to the rows it had before, or this question and its reply would be lost from the
    // screen.
    await service.dev('say', { conversation: chat.conversationId.get(), text: 'From elsewhere' });
    expect(await regenerated).toBe(false);
    expect(await savedQuestions(chat)).toEqual(['First', 'From elsewhere']);
  });

  test.each([0, 300])(
    'happens once although another window does the same and sends the question %i ms later',
    async (ms) => {
      const id = chat.conversationId.get();
      const reply = lastReply();
      // Goes straight to the server and so acts as the other window: the question and its reply
      // are removed there while this client still shows them.
      await app.api.regenerate(id, { clientMessageId: chat.chatRows.get()[0]?.id });
      const asked = pause(ms).then(() => service.dev('say', { conversation: id, text: 'First' }));
      // With 0 ms the question is back on the server before this client starts. With 300 ms it
      // returns while this client's own attempt is running. Neither may ask it twice.
      if (!ms) await asked;
      await app.regenerate(chat, reply);
      await asked;
      await until(() => chat.chatRows.get()[1]?.persisted);
      expect(await savedQuestions(chat)).toEqual(['First']);
      expect(chat.toast.current.get()).toBeNull();
    },
  );

  test.each([
    ['the server refuses', () => service.fail({ path: '/session/regenerate', status: 500 }), 'Something'],
    ['there is no network', () => app.setDefinitelyOffline(true), 'No internet connection'],
  ])(
    'when %s, the edited text is in its editor again, also after the chat was closed',
    async (_, fail, error) => {
      await fail();
      expect(await app.regenerate(chat, lastReply(), 'Second')).toBe(false);
      // The failed text becomes the text that the editor opens with, next to the reason for the
      // failure, so the user can try again without retyping it.
      expect(chat.editTarget.get()).toMatchObject({
        originalText: 'Second',
        error: expect.stringContaining(error),
      });
      app.setDefinitelyOffline(false);
      expect(await savedQuestions(chat)).toEqual(['First']);
      chat.close();
      chat = app.open(chat.conversationId.get());
      expect(chat.editTarget.get()).toMatchObject({ editedText: 'Second' });
      expect(chat.draft.get().text).toBe('');
    },
  );

  test('an edited text moves to the tray if its question has been deleted meanwhile', async () => {
    const [question] = chat.chatRows.get();
    chat.editTarget.set({
      questionId: question?.id ?? '',
      replyId: lastReply(),
      originalText: 'First',
      editedText: 'Second',
    });
    // With a draft in the composer, the edited text can't move there without overwriting it, so it
    // goes to the tray as a failed message. With an empty composer it goes to the composer, as in
    // the test of the lost connection.
    app.write(chat, { text: 'Draft' });
    chat.close();
    await app.api.regenerate(chat.conversationId.get(), {
      clientMessageId: question?.id,
      ownerId: chat.user.id,
    });
    chat = app.open(chat.conversationId.get());
    // This name hides the helper `waiting` inside the test. It is the outbox item itself, not a
    // string.
    const [waiting] = await until(() => {
      const { items } = app.chatOutbox(chat).state.get();
      return items.length > 0 && items;
    });
    expect([chat.draft.get().text, waiting?.text, waiting?.status]).toEqual(['Draft', 'Second', 'failed']);
  });
});

test("a first message that waits for a network isn't sent while the user is still typing", async () => {
  app.setDefinitelyOffline(true);
  const chat = app.open('new', { temp: '1' });
  await typeAndSend(chat, 'Which boats');
  expect(chat.sendWaitsFor.get()).toBe('chat');
  const typeOn = () => app.write(chat, { text: `${chat.draft.get().text} and` });
  // The first change is made before the network returns, so the chat knows that the user is typing
  // when it becomes ready.
  typeOn();
  // Each change restarts the typing pause of 3000 ms. With one every 300 ms it can't run out, so
  // the message stays unsent although the chat is ready for at least another second.
  const typing = setInterval(typeOn, 300);
  app.setDefinitelyOffline(false);
  await until(() => chat.createdHere.get() && chat.runPlaceKnown.get());
  await pause(1000);
  clearInterval(typing);
  app.write(chat, { text: 'Which boats sail today?' });
  // Once typing has stopped, the pause runs out and the draft is sent by itself, with no second
  // tap. The row count is needed because a chat without rows would already pass as settled.
  await until(() => isSettled(chat) && chat.chatRows.get().length > 0);
  expect(chat.chatRows.get()[0]?.text).toBe('Which boats sail today?');
  expect(chat.draft.get().text).toBe('');
});
