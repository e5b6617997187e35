/*
 * Takes whole chats through a client and a test service: creating the conversation, sending,
 * streaming, rejoining, clearing and deleting. Most checks compare the rows on the screen with the
 * transcript that the server holds, once isSettled says that the reply is over and saved. Clients
 * made by start are collected in clients and leave after each test, while a test closes its chats
 * itself. The service's writing speed is set anew before each test, because one of them changes it
 * midway.
 */
import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { changeDevice } from '@test/device';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();
const clients: ChatClient[] = [];

async function start(): Promise<ChatClient> {
  const app = await startChatClient(service.origins().international);
  clients.push(app);
  return app;
}

beforeEach(() => service.dev('speed', { characters_per_second: 4000 }));
// splice(0) empties the shared list while handing out its clients, so the next test doesn't make
// them leave a second time.
afterEach(() => {
  for (const app of clients.splice(0)) app.leave();
});

type Opened = ReturnType<ChatClient['open']>;
/**
 * More than one row is required because every() is true for an empty list, and because a lone user
 * message has no reply yet.
 */
const isSettled = (chat: Opened) =>
  !chat.run.get().isLive &&
  chat.chatRows.get().length > 1 &&
  chat.chatRows.get().every((row) => row.persisted);

const savedRows = (app: ChatClient, chat: Opened) =>
  app.transcript(chat.conversationId.get()).map((row) => row.trimEnd());

/**
 * Returns while the reply may still be running. The last row needs more than 10 characters: "demo
 * tools" has exactly 10, so with that prompt the wait lasts until the reply itself has text.
 */
async function ask(app: ChatClient, text: string): Promise<Opened> {
  const chat = app.open('new', { temp: '1' });
  app.write(chat, { text });
  void app.send(chat);
  await until(() => (chat.chatRows.get().at(-1)?.text ?? '').length > 10);
  return chat;
}

test('a message in a new chat is sent as soon as the conversation exists, and ends up as the server saved it', async () => {
  const app = await start();
  const chat = app.open('new', { temp: '1' });
  app.write(chat, { text: ' Tell me twice ' });
  // False, because the conversation doesn't exist yet: the message waits and goes out later
  // without another call. The rows below show that it did.
  expect(await app.send(chat)).toBe(false);
  await until(() => chat.chatRows.get().length === 2);
  expect(chat.draft.get().text).toBe('');
  await until(() => isSettled(chat));
  expect(readRows(chat)).toEqual(savedRows(app, chat));
  // The spaces around the typed text are gone in the sent message.
  expect(readRows(chat)[0]).toBe('user: Tell me twice');
  chat.close();
});

test('sending a message tries again to create a conversation that the server refused before', async () => {
  const app = await start();
  await service.fail({ path: '/conversations', method: 'POST', status: 400 });
  const chat = app.open('new', { temp: '1' });
  // Sending before the refusal has arrived would only wait for the first attempt and wouldn't show
  // that a second one is made.
  await until(() => chat.createFailed.get());
  app.write(chat, { text: 'Once more' });
  await app.send(chat);
  await until(() => isSettled(chat));
  expect(readRows(chat)[0]).toBe('user: Once more');
  chat.close();
});

test.each([
  ['loses its connection', 'demo drop'],
  ['uses steps', 'demo tools'],
])('a reply that %s is shown completely and only once', async (_, prompt) => {
  const app = await start();
  const chat = await ask(app, prompt);
  await until(() => isSettled(chat));
  expect(readRows(chat)).toEqual(savedRows(app, chat));
  expect(readRows(chat)).toHaveLength(2);
  chat.close();
});

test('a running reply continues in a chat that is opened again, and in a second window', async () => {
  const app = await start();
  // At 200 characters per second the reply is still being written when the chat is closed and
  // opened again.
  await service.dev('speed', { characters_per_second: 200 });
  const first = await ask(app, 'Say this again and again, please, so that it takes a while');
  const id = first.conversationId.get();
  first.close();

  const second = await start();
  const chats = [app.open(id), second.open(id)];
  // Both windows must have joined the running reply before the speed goes up, or it could end
  // first and they would merely load a finished one.
  for (const chat of chats) await until(() => chat.run.get().isLive && chat.chatRows.get().length === 2);
  await service.dev('speed', { characters_per_second: 20_000 });
  for (const chat of chats) {
    await until(() => isSettled(chat));
    expect(readRows(chat)).toEqual(savedRows(app, chat));
    chat.close();
  }
});

test('the conversation of a new chat is deleted if no message was sent', async () => {
  const app = await start();
  const chat = app.open('new', { temp: '1' });
  const id = await until(() => chat.createdHere.get() && chat.conversationId.get());
  chat.close();
  // The deletion goes on after close has returned, so the server is asked again until it no longer
  // finds the conversation. setImmediate lets other work run in between.
  while (await app.api.getConversation(id)) await new Promise(setImmediate);
});

test('clearing the history on one device also clears it on the other', async () => {
  const phone = await start();
  const chat = await ask(phone, 'Say this once');
  await until(() => isSettled(chat));
  // Comes before start, so that the second client begins as the other device.
  changeDevice();
  const other = (await start()).open(chat.conversationId.get());
  await until(() => other.chatRows.get().length === 2);
  await phone.api.clearAssistantContext(chat.conversationId.get());
  await until(() => !other.chatRows.get().length);
  for (const opened of [chat, other]) opened.close();
});

test("messages cached on the device don't reappear after the history was cleared", async () => {
  const app = await start();
  const chat = await ask(app, 'Say this once');
  const id = chat.conversationId.get();
  await until(() => isSettled(chat));
  chat.close();
  const {
    readCachedAiMessages,
  }: typeof import('@/cache/messages/messageFiles') = require('@/cache/messages/messageFiles');
  // Proves that there is something in the cache; otherwise the empty chat at the end would show
  // nothing.
  expect(await readCachedAiMessages(id, { latestOnly: true })).toHaveLength(2);
  await app.api.clearAssistantContext(id);
  await until(() => !app.transcript(id).length);
  // Nothing is kept of the transcripts in memory, so the chat that is opened again has to rely on
  // the cache and the server.
  app.liveTranscript.keepOnly(() => false);
  const again = app.open(id);
  // Rows are also empty before the history has been tried, so checking earlier would pass for the
  // wrong reason.
  await until(() => again.historyTried.get());
  expect(readRows(again)).toEqual([]);
  again.close();
});
