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
let app: ChatClient;
type Opened = ReturnType<ChatClient['open']>;

beforeEach(async () => {
  await service.dev('speed', { characters_per_second: 4000 });
  app = await startChatClient(service.origins().international);
});
afterEach(() => app.leave());

const waiting = (chat: Opened) =>
  app
    .chatOutbox(chat)
    .state.get()
    .items.map(({ status, text }) => `${status}: ${text}`);

const type = (chat: Opened, text: string) => {
  app.write(chat, { text });
  return app.send(chat);
};

const isSettled = (chat: Opened) =>
  !chat.run.get().isLive && waiting(chat).length === 0 && chat.chatRows.get().every((row) => row.persisted);

async function saidInTheEnd(chat: Opened) {
  await until(() => isSettled(chat));
  const { messages } = await app.api.getMessagesPage(chat.conversationId.get());
  const saved = messages.map(({ is_user, content }) => `${is_user ? 'user' : 'reply'}: ${content}`);
  expect(readRows(chat)).toEqual(saved.map((text) => text.trimEnd()));
  return saved.filter((text) => text.startsWith('user')).map((text) => text.slice(6));
}

async function openLive(prompt: string): Promise<Opened> {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  void type(chat, prompt);
  await until(() => (chat.chatRows.get().at(-1)?.text ?? '').length > 10);
  return chat;
}

test('a message that is sent while a reply runs goes into that reply', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const chat = await openLive('Say this again and again, please, so that it takes a while');
  expect(await type(chat, 'And this')).toBe(true);
  await until(() => chat.chatRows.get()[1]?.steers?.length === 1);
  await service.dev('speed', { characters_per_second: 20_000 });
  expect(await saidInTheEnd(chat)).toHaveLength(2);
  expect(readRows(chat).filter((row) => row.startsWith('reply'))).toHaveLength(1);
  chat.close();
});

test('of two people who write at the same moment, neither ends the reply to the other', async () => {
  const ben = await startChatClient(service.origins().international, 'ben@example.com');
  const chats = [app.open(SEEDED_CHATS.shared), ben.open(SEEDED_CHATS.shared)] as const;
  await until(() => chats.every((chat) => isSettled(chat) && chat.memberRole.get() !== null));
  const before = chats[0].chatRows.get().length;
  await service.dev('speed', { characters_per_second: 60 });
  expect(
    await Promise.all([type(chats[0], 'Hello from Anna'), ben.send(chats[1], { text: 'And from Ben' })]),
  ).toEqual([true, true]);
  await until(() => chats.every((chat) => chat.chatRows.get().some(({ steers }) => steers?.length)));
  await service.dev('speed', { characters_per_second: 20_000 });
  await until(() => chats.every((chat) => isSettled(chat) && chat.chatRows.get().length === before + 3));
  const [ofAnna, ofBen] = chats.map((chat) => readRows(chat).slice(before));
  expect(ofAnna).toEqual(ofBen);
  expect(ofAnna?.filter((row) => row.startsWith('user')).sort()).toEqual([
    'user: And from Ben',
    'user: Hello from Anna',
  ]);
  expect(chats[0].chatRows.get().some(({ interrupted }) => interrupted)).toBe(false);
  for (const chat of chats) chat.close();
  ben.leave();
});

test('two taps at the same instant send one message', async () => {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  const taps = [app.send(chat, { text: 'Go on' }), app.send(chat, { text: 'Go on' })];
  expect(await Promise.all(taps)).toEqual([true, false]);
  expect(await saidInTheEnd(chat)).toEqual(['Go on']);
  chat.close();
});

test('a bot that is asked again while it writes keeps each reply to its question', async () => {
  await service.dev('speed', { characters_per_second: 60 });
  const chat = app.open(SEEDED_CHATS.botDm);
  await until(() => chat.historyQuery.get().isSuccess && chat.record.get() !== null);
  void type(chat, 'The first question');
  await until(() => readRows(chat).some((row) => row.startsWith('reply: You asked: The f')));
  void type(chat, 'The second');
  await until(() => (chat.chatRows.get().at(-1)?.text ?? '').includes('asked: The sec'));
  const rows = readRows(chat).filter((row) => !row.endsWith('flats.'));
  expect(rows.map((row) => row.slice(0, 22))).toEqual([
    'user: The first questi',
    'reply: You asked: The ',
    'user: The second',
    'reply: You asked: The ',
  ]);
  await service.dev('speed', { characters_per_second: 20_000 });
  expect((await saidInTheEnd(chat)).slice(-2)).toEqual(['The first question', 'The second']);
  chat.close();
});

test('a message that takes long is not overtaken by the next one', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const chat = await openLive('Say this again and again, please, so that it takes a while');
  await service.dev('fail', { path: '/session/steer', method: 'POST', times: 1, delayMs: 500 });
  void type(chat, 'First');
  await until(() => !chat.startingSend.get() && chat.draft.get().text === '');
  expect(await type(chat, 'Second')).toBe(true);
  await service.dev('speed', { characters_per_second: 20_000 });
  expect((await saidInTheEnd(chat)).slice(1)).toEqual(['First', 'Second']);
  chat.close();
});

describe('a message that the running reply holds back', () => {
  let chat: Opened;
  let id: string;
  const deliveryOf = () =>
    chat.chatRows.get().find((row) => row.id === id)?.metadata?.steer_receipt?.delivery;

  beforeEach(async () => {
    await service.dev('speed', { characters_per_second: 300 });
    chat = await openLive('demo hold');
    await type(chat, 'Wait');
    id = chat.chatRows.get().findLast(({ role }) => role === 'user')?.id ?? '';
    await until(() => deliveryOf() === 'held');
  });
  afterEach(() => chat.close());

  test('goes in when the user says so', async () => {
    await app.steerAction(chat, id, 'now');
    expect(deliveryOf()).toBe('steered');
    await service.dev('speed', { characters_per_second: 20_000 });
    expect(await saidInTheEnd(chat)).toEqual(['demo hold', 'Wait']);
  });

  test('is back in the composer when the user takes it back, below what was typed since', async () => {
    app.write(chat, { text: 'Meanwhile ' });
    await app.steerAction(chat, id, 'withdraw');
    expect(chat.draft.get().text).toBe('Meanwhile\nWait');
    await service.dev('speed', { characters_per_second: 20_000 });
    expect(await saidInTheEnd(chat)).toEqual(['demo hold']);
  });

  test('is whole in the composer, and waits nowhere else, though the app ended before it knew', async () => {
    const skill = { id: 'brand-voice', name: 'Brand voice' };
    const message = outboxRow('m1', { status: 'unconfirmed', text: 'And this', skill });
    await app.chatOutbox(chat).update(() => [message]);
    await app.api.steerSession(chat.conversationId.get(), 'And this', [], 'm1', '', message.selection);
    await app.steerAction(chat, 'm1', 'withdraw');
    expect(chat.draft.get()).toMatchObject({ text: 'And this', skill });
    expect(waiting(chat)).toEqual([]);
  });

  test('brings its files along into the composer of another device', async () => {
    const { offerFile }: typeof import('@test/platform/files/fileSystem') =
      require('@/platform/files/fileSystem');
    const notes = { uri: 'content://notes', name: 'notes.txt', mime: 'text/plain', isImage: false };
    offerFile(notes.uri, 'low tide at six');
    app.write(chat, { files: [notes] });
    await until(() => !app.isUploading(chat));
    await type(chat, 'See this');
    changeDevice();
    const other = await startChatClient(service.origins().international);
    const there = other.open(chat.conversationId.get());
    const held = await until(() =>
      there.chatRows.get().find(({ text, metadata }) => text === 'See this' && metadata?.steer_receipt),
    );
    await other.steerAction(there, held.id, 'withdraw');
    expect(there.draft.get()).toMatchObject({ text: 'See this', files: [{ name: 'notes.txt' }] });
    const { readText }: typeof import('@/platform/files/fileSystem') = require('@/platform/files/fileSystem');
    expect(await readText(there.draft.get().files[0]?.uri ?? '')).toBe('low tide at six');
    there.close();
    other.leave();
  });

  test('gets a reply of its own though the app was closed when the reply ended without it', async () => {
    chat.close();
    app.leave();
    await service.dev('speed', { characters_per_second: 20_000 });
    app = await startChatClient(service.origins().international);
    chat = app.open(chat.conversationId.get());
    await until(() => readRows(chat).filter((row) => row.startsWith('reply')).length === 2);
    expect(await saidInTheEnd(chat)).toEqual(['demo hold', 'Wait']);
  });

  test('waits for its turn when it is given back in the very moment in which it is held', async () => {
    const {
      STEER_RETURNED_EVENT,
    }: typeof import('@/conversations/activity/chatEvents') = require('@/conversations/activity/chatEvents');
    const {
      steerRecords,
    }: typeof import('@/chat/outbox/steerRecords') = require('@/chat/outbox/steerRecords');
    const conversationId = chat.conversationId.get();
    const note = Map.prototype.set.bind(steerRecords);
    Object.assign(steerRecords, {
      set(messageId: string, record: unknown) {
        note(messageId, record);
        const returned = { conversationId, messageIds: [messageId], stopped: false };
        queueMicrotask(() => STEER_RETURNED_EVENT.emit(returned));
      },
    });
    await type(chat, 'And this');
    expect(waiting(chat)).toEqual(['queued: And this']);
  });

  test('gets a reply of its own when the reply ends without it', async () => {
    await service.dev('speed', { characters_per_second: 20_000 });
    await until(() => readRows(chat).filter((row) => row.startsWith('reply')).length === 2);
    expect(await saidInTheEnd(chat)).toEqual(['demo hold', 'Wait']);
  });
});

test('what is written without a network goes out in its order when the network is back', async () => {
  const chat = await openLive('First');
  await saidInTheEnd(chat);
  app.setDefinitelyOffline(true);
  for (const text of ['Second', 'Third']) expect(await type(chat, text)).toBe(true);
  expect(waiting(chat)).toEqual(['queued: Second', 'queued: Third']);
  app.setDefinitelyOffline(false);
  expect(await saidInTheEnd(chat)).toEqual(['First', 'Second', 'Third']);
  // Each is moved to the top when its turn begins.
  expect(chat.chatRows.get().find(({ id }) => id === chat.pin?.id)?.text).toBe('Third');
  chat.close();
});

test('the keyboard closes once a message goes out, waits, or answers a question', async () => {
  const { keyboard, setKeyboard }: typeof Keyboard = require('@/platform/screen/keyboard');
  const open = () => setKeyboard({ height: 300, screenY: 500 });
  open();
  const chat = await openLive('demo ask');
  expect(keyboard.frame()).toBeNull();
  await until(
    () =>
      chat.chatRows
        .get()
        .at(-1)
        ?.tools?.some(({ status }) => status === 'running') ?? false,
  );
  open();
  expect(await type(chat, 'An answer')).toBe(true);
  expect(keyboard.frame()).toBeNull();
  await saidInTheEnd(chat);
  app.setDefinitelyOffline(true);
  open();
  await type(chat, 'Later');
  expect(keyboard.frame()).toBeNull();
  app.setDefinitelyOffline(false);
  await saidInTheEnd(chat);
  chat.close();
});

test('a waiting message in a chat that two screens show goes out from one of them', async () => {
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  await type(chat, 'First');
  await until(() => isSettled(chat));
  const other = app.open(chat.conversationId.get());
  await until(() => isSettled(other));
  app.setDefinitelyOffline(true);
  await type(chat, 'Later');
  const asked = jest.spyOn(globalThis, 'fetch');
  app.setDefinitelyOffline(false);
  await until(() => readRows(chat).length === 4 && readRows(other).length === 4);
  expect(await saidInTheEnd(chat)).toEqual(['First', 'Later']);
  const turns = asked.mock.calls.filter(([call]) => String(call).includes('/session/run'));
  asked.mockRestore();
  expect(turns).toHaveLength(1);
  for (const one of [chat, other]) one.close();
});

test('what is written before the server can be reached goes out when it answers', async () => {
  const first = await openLive('First');
  await saidInTheEnd(first);
  first.close();
  const id = first.conversationId.get();
  app.queryClient.clear();
  await service.fail({ path: `/conversations/${id}/messages`, status: 503, times: 3 });
  const chat = app.open(id);
  void type(chat, 'Second');
  await until(() => waiting(chat).includes('queued: Second'));
  expect(chat.draft.get().text).toBe('');
  await app.queryClient.refetchQueries({ queryKey: ['messages', id] });
  expect(await saidInTheEnd(chat)).toEqual(['First', 'Second']);
  chat.close();
});

test('a message for which the device has no room is in the composer again', async () => {
  const chat = await openLive('First');
  await saidInTheEnd(chat);
  app.setDefinitelyOffline(true);
  refuseWrites((target) => target.includes('outbox'));
  expect(await type(chat, 'Second')).toBe(false);
  refuseWrites(null);
  expect([chat.draft.get().text, waiting(chat)]).toEqual(['Second', []]);
  app.setDefinitelyOffline(false);
  expect(await app.send(chat)).toBe(true);
  expect(await saidInTheEnd(chat)).toEqual(['First', 'Second']);
  chat.close();
});

test('a waiting message that is being edited is whole when its chat opens anew', async () => {
  const first = await openLive('First');
  await saidInTheEnd(first);
  const quote = { mid: first.chatRows.get().at(-1)?.id ?? '', name: 'AI', text: 'First' };
  app.setDefinitelyOffline(true);
  app.write(first, { replyTo: quote });
  await type(first, 'And this?');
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
  const said = await saidInTheEnd(chat);
  expect(said[1]).toMatch(/^<qelreply>.*And this\?$/);
  chat.close();
});

test.each<[string, (chat: Opened) => void]>([
  ['leaves the chat with an empty composer', (chat) => app.write(chat, { text: '' })],
  ['cancels the edit', (chat) => app.cancelEdit(chat)],
])('a waiting message goes out as it was when its writer %s', async (_, end) => {
  const first = await openLive('First');
  await saidInTheEnd(first);
  app.setDefinitelyOffline(true);
  for (const text of ['Second', 'Third']) await type(first, text);
  const [message] = app.chatOutbox(first).state.get().items;
  if (!message) throw new Error('Nothing waits');
  await app.editQueued(first, message);
  app.write(first, { text: 'Changed' });
  end(first);
  first.close();
  app.setDefinitelyOffline(false);
  const chat = app.open(first.conversationId.get());
  expect(await saidInTheEnd(chat)).toEqual(['First', 'Second', 'Third']);
  expect(chat.draft.get().text).toBe('');
  chat.close();
});

test('a refused message holds back those behind it until it is edited or removed', async () => {
  const chat = await openLive('First');
  await saidInTheEnd(chat);
  await type(chat, 'demo refuse');
  await until(() => waiting(chat).includes('failed: demo refuse'));
  app.setDefinitelyOffline(true);
  await type(chat, 'Behind it');
  app.setDefinitelyOffline(false);
  const [refused] = app.chatOutbox(chat).state.get().items;
  if (!refused) throw new Error('The refused message is gone');
  expect(await app.editQueued(chat, refused)).toBe(true);
  await type(chat, 'Please');
  expect(await saidInTheEnd(chat)).toEqual(['First', 'Please', 'Behind it']);
  chat.close();
});

describe('a message of which nobody knows whether it has arrived', () => {
  let chat: Opened;
  async function doubt(id: string) {
    const message = outboxRow(id, { status: 'unconfirmed', text: 'First' });
    await app.chatOutbox(chat).update(() => [message]);
    return message;
  }
  const firstId = () => chat.chatRows.get()[0]?.id ?? '';
  beforeEach(async () => {
    chat = await openLive('First');
    await saidInTheEnd(chat);
  });
  afterEach(() => {
    app.setDefinitelyOffline(false);
    chat.close();
  });

  test('is not put into the composer when it has', async () => {
    expect(await app.editQueued(chat, await doubt(firstId()))).toBe(false);
    expect(chat.draft.get().text).toBe('');
    expect(await saidInTheEnd(chat)).toEqual(['First']);
  });

  test.each([
    { outcome: 'once the server can tell that it had not arrived', hasArrived: false, faults: 2 },
    { outcome: 'unless it had arrived', hasArrived: true, faults: 0 },
  ])('goes out by itself when the line is back, $outcome', async ({ hasArrived, faults }) => {
    app.setDefinitelyOffline(true);
    await doubt(hasArrived ? firstId() : 'u-lost');
    app.setDefinitelyOffline(false);
    const path = `/conversations/${chat.conversationId.get()}/messages`;
    if (faults) await service.fail({ path, status: 500, times: faults });
    app.noteReconnect();
    expect(await saidInTheEnd(chat)).toEqual(hasArrived ? ['First'] : ['First', 'First']);
  });

  test('goes out by itself when the line came back before the chat was opened', async () => {
    await doubt(nextId('u'));
    chat.close();
    chat = app.open(chat.conversationId.get());
    expect(await saidInTheEnd(chat)).toEqual(['First', 'First']);
  });

  test('waits for a tap when the chat has gone on elsewhere', async () => {
    await doubt(nextId('u'));
    chat.close();
    const conversation = chat.conversationId.get();
    await service.dev('say', { conversation, text: 'First, at the desk' });
    chat = app.open(conversation);
    await until(() => readRows(chat).includes('user: First, at the desk') && !chat.run.get().isLive);
    await pause(5000);
    expect(waiting(chat)).toEqual(['unconfirmed: First']);
    await app.chatOutbox(chat).update(() => []);
  });

  test('waits for a tap once the chat has gone on without it', async () => {
    await doubt('u-lost');
    await type(chat, 'First, once more');
    await until(() => !chat.run.get().isLive && waiting(chat).length === 1);
    app.noteReconnect();
    await pause(5000);
    expect(waiting(chat)).toEqual(['unconfirmed: First']);
    const [lost] = app.chatOutbox(chat).state.get().items;
    if (lost) await app.removeQueued(chat, lost);
    expect(await saidInTheEnd(chat)).toEqual(['First', 'First, once more']);
  });

  test.each([
    {
      outcome: 'is held back when it had',
      hasArrived: true,
      left: ['queued: First, please'],
      said: ['First'],
    },
    { outcome: 'goes out when it had not', hasArrived: false, left: [], said: ['First', 'First, please'] },
  ])('can be changed without a connection: the new text $outcome', async ({ hasArrived, left, said }) => {
    app.setDefinitelyOffline(true);
    const message = await doubt(hasArrived ? firstId() : 'u-lost');
    expect(await app.editQueued(chat, message)).toBe(true);
    await type(chat, 'First, please');
    app.setDefinitelyOffline(false);
    await until(() => readRows(chat).length === 2 * said.length && !chat.run.get().isLive);
    await until(() =>
      app
        .chatOutbox(chat)
        .state.get()
        .items.every((item) => item.restoreBlocked),
    );
    expect(waiting(chat)).toEqual(left);
    const [held] = app.chatOutbox(chat).state.get().items;
    if (held) await app.sendQueuedNow(chat, held);
    expect(await saidInTheEnd(chat)).toEqual(['First', 'First, please']);
  });
});

test('a message that the reply did not take only waits, also in a chat that was opened anew meanwhile', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const first = await openLive('demo slow');
  await service.fail({ path: '/session/steer', status: 400, delayMs: 500 });
  void type(first, 'Now');
  await until(() => readRows(first).includes('user: Now'));
  first.close();
  const chat = app.open(first.conversationId.get());
  await until(() => waiting(chat).includes('failed: Now'));
  await until(() => chat.historyQuery.get().isSuccess);
  expect(readRows(chat)).not.toContain('user: Now');
  chat.close();
});

test.each([
  { answer: 'leaves that open', headers: undefined, status: 'unconfirmed' },
  { answer: 'says so', headers: { 'X-QEL-Message-Accepted': '0' }, status: 'failed' },
])(
  'a message that did not arrive is kept, once, though another device gets a reply: the server $answer',
  async ({ headers, status }) => {
    const chat = await openLive('First');
    await saidInTheEnd(chat);
    await service.dev('speed', { characters_per_second: 100 });
    await service.fail({ path: '/session/run', status: 400, headers, delayMs: 300 });
    void type(chat, 'Lost');
    await until(() => readRows(chat).includes('user: Lost'));
    await service.dev('say', { conversation: chat.conversationId.get(), text: 'From elsewhere' });
    await until(() => !chat.run.get().isLive && readRows(chat).includes('user: From elsewhere'));
    expect(waiting(chat)).toEqual([`${status}: Lost`]);
    expect(readRows(chat)).not.toContain('user: Lost');
    await until(() => chat.chatRows.get().every((row) => row.persisted));
    chat.close();
  },
);

test('a message that goes out as the server ends the session waits for the next sign-in', async () => {
  const chat = await openLive('First');
  await saidInTheEnd(chat);
  await service.fail({ path: '/session/run', status: 401 }, { path: '/auth/refresh', status: 401 });
  void type(chat, 'Second');
  await until(() => app.session.getUserId() === null && !waiting(chat).includes('sending: Second'));
  chat.close();

  app = await startChatClient(service.origins().international);
  const again = app.open(chat.conversationId.get());
  await until(() => readRows(again).includes('user: Second'));
  expect(await saidInTheEnd(again)).toEqual(['First', 'Second']);
  again.close();
});

test('a waiting message that is sent now stops the reply before it', async () => {
  await service.dev('speed', { characters_per_second: 300 });
  const chat = await openLive('demo slow');
  await service.fail({ path: '/session/steer', status: 409, times: 8 });
  await type(chat, 'Now');
  await until(() => waiting(chat).includes('queued: Now'));
  const [message] = app.chatOutbox(chat).state.get().items;
  if (!message) throw new Error('Nothing waits');
  await app.sendQueuedNow(chat, message);
  expect(await saidInTheEnd(chat)).toEqual(['demo slow', 'Now']);
  expect(readRows(chat)[1]).toContain('*[User stopped]*');
  chat.close();
});

describe('the last reply can be had once more', () => {
  let chat: Opened;
  const lastReply = () => chat.chatRows.get().findLast(({ role }) => role === 'assistant')?.id ?? '';
  beforeEach(async () => {
    chat = await openLive('First');
    await saidInTheEnd(chat);
  });
  afterEach(() => chat.close());

  test('to the same question: the old one stays until the new one begins', async () => {
    const old = chat.chatRows.get().at(-1)?.text;
    const shown: (string | undefined)[] = [];
    const stop = chat.chatRows.subscribe(() => {
      const reply = chat.chatRows.get()[1];
      const replaced = chat.replacedReply.get();
      shown.push(reply?.text || (replaced?.newRowId === reply?.id ? replaced?.reply.text : undefined));
    });
    expect(await app.regenerate(chat, lastReply())).toBe(true);
    expect(await saidInTheEnd(chat)).toEqual(['First']);
    stop();
    expect(readRows(chat)).toHaveLength(2);
    expect(shown).not.toContain(undefined);
    expect(shown).toContain(old);
  });

  test('to an edited one', async () => {
    expect(await app.regenerate(chat, lastReply(), 'Second')).toBe(true);
    expect(await saidInTheEnd(chat)).toEqual(['Second']);
  });

  test('one that failed only on this device shows as the server has it, without an error', async () => {
    chat.chatRows.set(chat.chatRows.get().map((row) => ({ ...row, errored: row.role === 'assistant' })));
    expect(await app.regenerate(chat, lastReply())).toBe(false);
    expect(chat.chatRows.get()[1]?.errored).toBeFalsy();
    expect(chat.toast.current.get()).toBeNull();
  });

  test('a new one that the server refuses leaves the old one, until the question is answered again', async () => {
    const old = chat.chatRows.get().at(-1)?.text;
    await service.fail({ path: '/session/run', status: 400 });
    await app.regenerate(chat, lastReply());
    const {
      unreplacedTurns,
    }: typeof import('@/chat/outbox/outboxViews') = require('@/chat/outbox/outboxViews');
    const kept = () => unreplacedTurns(app.chatOutbox(chat).state.get().items, chat.chatRows.get());
    const [question] = await until(() => !chat.run.get().isLive && kept().length === 1 && kept());
    expect(question).toMatchObject({ status: 'failed', text: 'First', oldReply: { text: old } });
    if (question) await app.sendQueuedNow(chat, question);
    expect(await saidInTheEnd(chat)).toEqual(['First']);
    expect(kept()).toEqual([]);
  });

  describe('when the line is lost', () => {
    const lose = async (hasLetGo: boolean) => {
      const path = `/conversations/${chat.conversationId.get()}/messages`;
      await service.fail(
        { path: '/session/regenerate', drop: hasLetGo ? 5 : true },
        { path, status: 500, times: 1 },
      );
    };

    test.each([true, false])(
      'the question is kept, whether or not the server has let go of it: %s',
      async (hasLetGo) => {
        const old = lastReply();
        await lose(hasLetGo);
        expect(await app.regenerate(chat, old)).toBe(false);
        expect(waiting(chat)).toEqual(['unconfirmed: First']);
        app.noteReconnect();
        await until(() => !waiting(chat).length && chat.chatRows.get().length === 2);
        expect(await saidInTheEnd(chat)).toEqual(['First']);
        expect(lastReply() === old).toBe(!hasLetGo);
      },
    );

    test('an edited text stays in its editor, and goes on in the composer when its question is gone', async () => {
      await lose(true);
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

  test('a reply that another device gets meanwhile is seen to end', async () => {
    await service.dev('speed', { characters_per_second: 300 });
    await service.fail({ path: '/session/regenerate', status: 500, delayMs: 2500 });
    const regenerated = app.regenerate(chat, lastReply());
    await service.dev('say', { conversation: chat.conversationId.get(), text: 'From elsewhere' });
    expect(await regenerated).toBe(false);
    expect(await saidInTheEnd(chat)).toEqual(['First', 'From elsewhere']);
  });

  test.each([0, 300])(
    'once, when another window asks for it at the same time, and %i ms later for the reply',
    async (ms) => {
      const id = chat.conversationId.get();
      const reply = lastReply();
      await app.api.regenerate(id, { clientMessageId: chat.chatRows.get()[0]?.id });
      const asked = pause(ms).then(() => service.dev('say', { conversation: id, text: 'First' }));
      if (!ms) await asked;
      await app.regenerate(chat, reply);
      await asked;
      await until(() => chat.chatRows.get()[1]?.persisted);
      expect(await saidInTheEnd(chat)).toEqual(['First']);
      expect(chat.toast.current.get()).toBeNull();
    },
  );

  test.each([
    ['the server refuses', () => service.fail({ path: '/session/regenerate', status: 500 }), 'Something'],
    ['there is no network', () => app.setDefinitelyOffline(true), 'No internet connection'],
  ])(
    'when %s, the edited text is in its editor again; who leaves finds it there again',
    async (_, fail, error) => {
      await fail();
      expect(await app.regenerate(chat, lastReply(), 'Second')).toBe(false);
      expect(chat.editTarget.get()).toMatchObject({
        originalText: 'Second',
        error: expect.stringContaining(error),
      });
      app.setDefinitelyOffline(false);
      expect(await saidInTheEnd(chat)).toEqual(['First']);
      chat.close();
      chat = app.open(chat.conversationId.get());
      expect(chat.editTarget.get()).toMatchObject({ editedText: 'Second' });
      expect(chat.draft.get().text).toBe('');
    },
  );

  test('an edited text whose question is gone by then waits above the composer', async () => {
    const [question] = chat.chatRows.get();
    chat.editTarget.set({
      questionId: question?.id ?? '',
      replyId: lastReply(),
      originalText: 'First',
      editedText: 'Second',
    });
    app.write(chat, { text: 'Draft' });
    chat.close();
    await app.api.regenerate(chat.conversationId.get(), {
      clientMessageId: question?.id,
      ownerId: chat.user.id,
    });
    chat = app.open(chat.conversationId.get());
    const [waiting] = await until(() => {
      const { items } = app.chatOutbox(chat).state.get();
      return items.length > 0 && items;
    });
    expect([chat.draft.get().text, waiting?.text, waiting?.status]).toEqual(['Draft', 'Second', 'failed']);
  });
});

test('who types on in a first message that waits for a network finishes the sentence', async () => {
  app.setDefinitelyOffline(true);
  const chat = app.open('new', { temp: '1' });
  await type(chat, 'Which boats');
  expect(chat.sendWaitsFor.get()).toBe('chat');
  const typeOn = () => app.write(chat, { text: `${chat.draft.get().text} and` });
  typeOn();
  const typing = setInterval(typeOn, 300);
  app.setDefinitelyOffline(false);
  await until(() => chat.createdHere.get() && chat.runPlaceKnown.get());
  await pause(1000);
  clearInterval(typing);
  app.write(chat, { text: 'Which boats sail today?' });
  await until(() => isSettled(chat) && chat.chatRows.get().length > 0);
  expect(chat.chatRows.get()[0]?.text).toBe('Which boats sail today?');
  expect(chat.draft.get().text).toBe('');
});
