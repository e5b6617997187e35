import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();
const calls = jest.spyOn(globalThis, 'fetch');
let app: ChatClient;
let choices: typeof import('@/computers/run-location/localDeviceSelection');

const MAC = { device_id: 'device-mac', name: 'MacBook' };
const PC = { device_id: 'device-windows', name: 'Office PC' };

async function open(account?: string) {
  await service.dev('speed', { characters_per_second: 20_000 });
  app = await startChatClient(service.origins().international, account);
  choices = require('@/computers/run-location/localDeviceSelection');
  calls.mockClear();
  return app.open('new', { temp: '1' });
}
afterEach(() => app.leave());

const bodies = (path: string, method: string) =>
  calls.mock.calls.flatMap(([address, options]) =>
    String(address).includes(path) && options?.method === method ? [JSON.parse(String(options.body))] : [],
  );
const asked = () => bodies('/session/run', 'POST').map((body) => body.local_device);
const saved = () => bodies('/computers', 'PUT');

async function say(chat: ReturnType<ChatClient['open']>, text: string) {
  app.write(chat, { text });
  const before = asked().length;
  void app.send(chat);
  await until(() => asked().length > before && !chat.run.get().isLive);
}

test('computers chosen for a new chat go along with it, also when the server takes them late', async () => {
  await service.fail({ path: '/conversations/*/computers', method: 'PUT', times: 2, status: 500 });
  const chat = await open();
  choices.tickComputers(chat.newChatKey, { allowed: ['device-windows'], cloud: false }, PC);
  await until(() => chat.createdHere.get());
  await say(chat, 'Hello');
  await until(() => saved().length === 3);
  await say(chat, 'Again');
  expect(asked()).toEqual(['device-windows', 'device-windows']);
  expect(saved()[2]).toEqual({ allowed: ['device-windows'], cloud: false });
  const id = chat.conversationId.get();
  await until(() => !choices.localDeviceSelectionOf(id).unsaved);
  expect(choices.localDeviceSelectionOf(id).device).toEqual(PC);
  chat.close();
});

test('a choice that the server never takes is told, and stays', async () => {
  await service.fail({ path: '/conversations/*/computers', method: 'PUT', times: 9, status: 500 });
  const chat = await open();
  choices.tickComputers(chat.newChatKey, { allowed: ['device-mac'], cloud: false }, MAC);
  await until(() => chat.toast.current.get()?.kind === 'error');
  await say(chat, 'Hello');
  expect(asked()).toEqual(['device-mac']);
  chat.close();
});

test('the first chat of somebody who never chose runs on the computer used last', async () => {
  const chat = await open('ben@example.com');
  await until(() => choices.localDeviceSelectionOf(chat.conversationId.get()).device !== null);
  await say(chat, 'Hello');
  expect(asked()).toEqual(['device-ben']);
  chat.close();
});

test('a chat that is opened again sends nothing before it knows its computer', async () => {
  const first = await open();
  await until(() => first.createdHere.get());
  const id = first.conversationId.get();
  choices.tickComputers(id, { allowed: ['device-mac'], cloud: false }, MAC);
  await say(first, 'Hello');
  first.close();
  app.leave();

  (await open()).close();
  const chat = app.open(id);
  app.write(chat, { text: 'And now?' });
  void app.send(chat);
  await until(() => asked().length === 1);
  expect(asked()).toEqual(['device-mac']);
  chat.close();
});

test('a waiting message that is edited brings its computer back', async () => {
  const chat = await open();
  await until(() => chat.createdHere.get());
  const id = chat.conversationId.get();
  const allowed = ['device-mac', 'device-windows'];
  choices.tickComputers(id, { allowed, cloud: false }, MAC);
  app.setDefinitelyOffline(true);
  app.write(chat, { text: 'Do it there' });
  await app.send(chat);
  choices.setLocalDeviceSelection(id, PC);
  const [waiting] = app.chatOutbox(chat).state.get().items;
  expect(waiting && (await app.editQueued(chat, waiting))).toBe(true);
  expect(choices.localDeviceSelectionOf(id).device).toEqual(MAC);
  chat.close();
});
