import { until } from '@test/accountClient';
import { type ChatClient, readRows, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();
let app: ChatClient;
let handoffs: typeof import('@/computers/in-chat/handoffStore');

beforeEach(async () => {
  await service.dev('speed', { characters_per_second: 20_000 });
  app = await startChatClient(service.origins().international);
  handoffs = require('@/computers/in-chat/handoffStore');
});
afterEach(() => app.leave());

async function waitingChat(prompt: string) {
  const chat = app.open('new', { temp: '1' });
  app.write(chat, { text: prompt });
  void app.send(chat);
  await until(() => chat.chatRows.get().at(-1)?.persisted === true);
  return chat;
}

test('the assistant continues when the user has finished on the computer that it waits for', async () => {
  const chat = await waitingChat('demo computer');
  const id = chat.conversationId.get();
  handoffs.askHandoffDone(id, 'another');
  expect(chat.chatRows.get()).toHaveLength(2);
  handoffs.askHandoffDone(id, 'device-mac');
  await until(() => readRows(chat).at(-1)?.includes('has been sent') === true);
  expect(readRows(chat)[2]).toContain('in the same window on MacBook');
  chat.close();
});

test('a refused message that the user has finished is sent again, and only once', async () => {
  const chat = await waitingChat('demo computer');
  const outboxStatuses = () =>
    app
      .chatOutbox(chat)
      .state.get()
      .items.map(({ status }) => status);
  const headers = { 'X-QEL-Message-Accepted': '0' };
  await service.dev('fail', { path: '/session/run', times: 1, status: 400, headers });
  handoffs.askHandoffDone(chat.conversationId.get(), 'device-mac');
  await until(() => outboxStatuses()[0] === 'failed');
  handoffs.askHandoffDone(chat.conversationId.get(), 'device-mac');
  await until(() => readRows(chat).at(-1)?.includes('has been sent') === true);
  expect(chat.chatRows.get()).toHaveLength(4);
  await until(() => outboxStatuses().length === 0);
  chat.close();
});

test("a failed reply doesn't wait for the user", async () => {
  const chat = await waitingChat('demo computer');
  const { latestReplyHandoff }: typeof import('./computerHandoffs') = require('./computerHandoffs');
  expect(latestReplyHandoff(chat)).toMatchObject({ device_id: 'device-mac' });
  chat.chatRows.set(chat.chatRows.get().map((row) => ({ ...row, errored: row.role === 'assistant' })));
  expect(latestReplyHandoff(chat)).toBeNull();
  chat.close();
});

test('the reply continues without a visible message when the user returns control of the cloud computer', async () => {
  const chat = await waitingChat('demo cloud computer');
  const id = chat.conversationId.get();
  app.write(chat, { text: 'A draft' });
  handoffs.askCloudHandback(id);
  await until(() => readRows(chat).at(-1)?.includes('Berth 12') === true);
  expect(chat.chatRows.get()[2]?.metadata?.continue_reply).toBe(true);
  expect(chat.draft.get().text).toBe('A draft');

  await until(() => !chat.run.get().isLive);
  const before = chat.chatRows.get().length;
  handoffs.askCloudHandback(id);
  expect(chat.chatRows.get()).toHaveLength(before);
  chat.close();
});

test('control of the cloud computer can be returned while the reply that asked for help is still running', async () => {
  await service.dev('speed', { characters_per_second: 2000 });
  const chat = app.open('new', { temp: '1' });
  app.write(chat, { text: 'demo cloud computer' });
  void app.send(chat);
  const hasAskedForHelp = () => JSON.stringify(chat.chatRows.get().at(-1)?.tools ?? '').includes('handoff');
  await until(hasAskedForHelp);
  expect(chat.run.get().isLive).toBe(true);
  handoffs.askCloudHandback(chat.conversationId.get());
  await until(() => readRows(chat).at(-1)?.includes('Berth 12') === true);
  chat.close();
});
