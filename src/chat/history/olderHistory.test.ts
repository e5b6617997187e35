import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

const DIARY = 'c0000000-0000-4000-8000-000000000002';
const STATION = 'c0000000-0000-4000-8000-000000000003';
fastTime();
const service = liveService();

let app: ChatClient;
let history: typeof import('./olderHistory');
let focus: typeof import('@/chat/scrolling/focusMessage');
beforeEach(async () => {
  app = await startChatClient(service.origins().international);
  history = require('./olderHistory');
  focus = require('@/chat/scrolling/focusMessage');
});
afterEach(() => app.leave());

async function open(id: string) {
  const chat = app.open(id);
  await until(() => chat.historyTried.get() && chat.chatRows.get().length >= 20);
  return chat;
}

const texts = (chat: ReturnType<ChatClient['open']>) => chat.chatRows.get().map(({ text = '' }) => text);

test('older pages load up to the first message, each message once', async () => {
  const chat = await open(DIARY);
  const [, second] = chat.chatRows.get();
  for (let steps = 0; steps < 100 && history.hasOlderRows(chat); steps += 1) await history.loadOlder(chat);
  expect(texts(chat)).toHaveLength(300);
  expect(new Set(texts(chat)).size).toBe(300);
  expect(texts(chat)[0]).toBe('What goes with leeks? (1)');
  // The same object as before, so that the message isn't rendered again.
  expect(chat.chatRows.get()).toContain(second);
  chat.close();
});

test("messages stored on the device are shown at once, but don't count as the server's response", async () => {
  const { queryClient }: typeof import('@/cache/queryClient') = require('@/cache/queryClient');
  const first = await open(DIARY);
  const { readCachedAiMessages }: typeof import('@/cache/messages/messageFiles') =
    require('@/cache/messages/messageFiles');
  first.close();
  while (!(await readCachedAiMessages(DIARY)).length) await new Promise((resolve) => setTimeout(resolve, 5));
  queryClient.clear();
  app.liveTranscript.keepOnly(() => false);
  await service.dev('fail', { path: `/conversations/${DIARY}/messages`, method: 'GET', delayMs: 2000 });
  const chat = app.open(DIARY);
  await until(() => chat.chatRows.get().length);
  expect(chat.historyTried.get()).toBe(false);
  await until(() => chat.historyTried.get());
  chat.close();
});

test('without a network, older messages are shown despite a gap, which is filled when the network is back', async () => {
  const { onlineManager }: typeof import('@tanstack/react-query') = require('@tanstack/react-query');
  const files: typeof import('@/cache/messages/messageFiles') = require('@/cache/messages/messageFiles');
  const pages = [3, 2, 1].map((page) => app.api.getMessagesPage(DIARY, page, 100));
  const all = (await Promise.all(pages)).flatMap(({ messages }) => messages);
  await files.writeCachedAiMessages(DIARY, all.slice(0, 250), { complete: true });
  await files.writeCachedAiMessages(DIARY, all.slice(-20));
  app.queryClient.mount();
  onlineManager.setOnline(false);
  app.setDefinitelyOffline(true);

  const chat = app.open(DIARY);
  const readBack = async () => {
    for (let steps = 0; steps < 50 && history.hasOlderRows(chat); steps += 1) await history.loadOlder(chat);
  };
  await until(() => chat.chatRows.get().length === 20);
  await readBack();
  expect(texts(chat)).toHaveLength(270);
  app.setDefinitelyOffline(false);
  onlineManager.setOnline(true);
  await until(() => texts(chat).length === 300);
  await readBack();
  expect(chat.chatRows.get().map(({ id }) => id)).toEqual(all.map(({ id }) => id));
  chat.close();
});

test("a chat that isn't stored on the device shows that there is no network, and loads when it is back", async () => {
  const { onlineManager }: typeof import('@tanstack/react-query') = require('@tanstack/react-query');
  const { queryClient }: typeof import('@/cache/queryClient') = require('@/cache/queryClient');
  queryClient.mount();
  onlineManager.setOnline(false);
  const chat = app.open(STATION);
  await until(() => chat.historyQuery.get().isCutOff);
  onlineManager.setOnline(true);
  await until(() => chat.chatRows.get().length >= 20);
  expect(chat.historyQuery.get().isCutOff).toBe(false);
  chat.close();
});

test('if an older page fails to load, an error is shown, and scrolling up tries again', async () => {
  const chat = await open(STATION);
  chat.windowRows.set(20);
  const path = `/conversations/${STATION}/messages`;
  // Repeated, because the newest page may be read again in between.
  await service.dev('fail', { path, method: 'GET', times: 1000, status: 400 });
  await history.loadOlder(chat);
  expect(chat.toast.current.get()?.text).toBe('Failed to load history');
  expect(chat.older.hasFailed).toBe(true);
  expect(texts(chat)).toHaveLength(20);
  await service.dev('calm');
  await history.loadOlder(chat);
  expect(texts(chat)).toHaveLength(40);
  chat.close();
});

test('an old message is loaded with the ones above it, and a notice is shown if it no longer exists', async () => {
  const chat = await open(DIARY);
  await focus.focusMessage(chat, { text: 'fennel? (9)' });
  expect(texts(chat)).toContain('What goes with fennel? (9)');
  expect(texts(chat).indexOf('What goes with fennel? (9)')).toBeGreaterThan(3);
  await focus.focusMessage(chat, { messageId: 'nowhere' });
  expect(chat.toast.current.get()?.text).toBe('This content is no longer available.');
  chat.close();
});

test('sending a message cancels scrolling to an old one', async () => {
  const chat = await open(DIARY);
  await service.fail({ path: `/conversations/${DIARY}/messages`, delayMs: 300 });
  const search = focus.focusMessage(chat, { text: 'leeks? (1)' });
  await app.send(chat, { text: 'Never mind' });
  await search;
  expect([chat.focusing.get(), chat.focusRingRowId.get(), chat.detached.get()]).toEqual([false, null, false]);
  chat.close();
});

test('older messages are loaded until they fill the view', async () => {
  (await open(STATION)).close();
  const list: typeof import('@/chat/scrolling/listEvents') = require('@/chat/scrolling/listEvents');
  const chat = app.open(STATION);
  list.onTranscriptLayout(chat, 800);
  list.onTranscriptContentSize(chat, 500);
  const before = chat.windowRows.get();
  await until(() => chat.windowRows.get() > before);
  chat.close();
});

test("an empty reply doesn't keep older messages from loading", async () => {
  const chat = await open(DIARY);
  chat.chatRows.set([...chat.chatRows.get(), { id: 'left over', role: 'assistant' }]);
  for (let steps = 0; steps < 100 && history.hasOlderRows(chat); steps += 1) await history.loadOlder(chat);
  expect(texts(chat)).toContain('What goes with leeks? (1)');
  chat.close();
});
