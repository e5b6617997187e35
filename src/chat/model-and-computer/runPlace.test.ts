/*
 * Tests which computer replies run on and which choices are saved, by reading the bodies of
 * recorded `fetch` calls to a live test service. The `open` helper starts a client, loads the
 * selection module and forgets earlier calls, so request counts begin at zero with each opening.
 * It also reassigns `app` and `choices`, which makes the other helpers act on the client opened
 * last.
 */
import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();
/**
 * The spy has no implementation of its own, so requests still reach the service and are merely
 * recorded.
 */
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

/**
 * Returns the parsed bodies in the order of sending. Other requests contribute an empty array,
 * which `flatMap` drops.
 */
const requestBodies = (path: string, method: string) =>
  calls.mock.calls.flatMap(([address, options]) =>
    String(address).includes(path) && options?.method === method ? [JSON.parse(String(options.body))] : [],
  );
const usedComputers = () => requestBodies('/session/run', 'POST').map((body) => body.local_device);
const savedChoices = () => requestBodies('/computers', 'PUT');

async function sendAndWait(chat: ReturnType<ChatClient['open']>, text: string) {
  app.write(chat, { text });
  // Counted before sending, so that a second message waits for its own run. With one earlier run,
  // the wait ends at two, and not before the reply has finished.
  const before = usedComputers().length;
  void app.send(chat);
  await until(() => usedComputers().length > before && !chat.run.get().isLive);
}

test('computers chosen for a new chat are saved for its conversation, also after server errors', async () => {
  // The first two attempts fail, so the third is the first that can succeed. That is why three
  // saved choices are expected below.
  await service.fail({ path: '/conversations/*/computers', method: 'PUT', times: 2, status: 500 });
  const chat = await open();
  // The choice is stored under the new chat's key here, and is later looked up by the
  // conversation's id.
  choices.tickComputers(chat.newChatKey, { allowed: ['device-windows'], cloud: false }, PC);
  await until(() => chat.createdHere.get());
  await sendAndWait(chat, 'Hello');
  await until(() => savedChoices().length === 3);
  await sendAndWait(chat, 'Again');
  expect(usedComputers()).toEqual(['device-windows', 'device-windows']);
  expect(savedChoices()[2]).toEqual({ allowed: ['device-windows'], cloud: false });
  const id = chat.conversationId.get();
  await until(() => !choices.localDeviceSelectionOf(id).unsaved);
  expect(choices.localDeviceSelectionOf(id).device).toEqual(PC);
  chat.close();
});

test("if the chosen computer can't be saved, an error is shown, and replies still run on it", async () => {
  await service.fail({ path: '/conversations/*/computers', method: 'PUT', times: 9, status: 500 });
  const chat = await open();
  choices.tickComputers(chat.newChatKey, { allowed: ['device-mac'], cloud: false }, MAC);
  await until(() => chat.toast.current.get()?.kind === 'error');
  // The run request names the computer itself, so the reply can use a choice that couldn't be
  // saved.
  await sendAndWait(chat, 'Hello');
  expect(usedComputers()).toEqual(['device-mac']);
  chat.close();
});

test('if the user has never chosen a computer, a new chat runs on the one used last', async () => {
  const chat = await open('ben@example.com');
  // Nothing is ticked in this test, so the device has to be filled in by the app before the
  // message goes out.
  await until(() => choices.localDeviceSelectionOf(chat.conversationId.get()).device !== null);
  await sendAndWait(chat, 'Hello');
  expect(usedComputers()).toEqual(['device-ben']);
  chat.close();
});

test("a message is sent only when the chat's computer has been loaded", async () => {
  const first = await open();
  await until(() => first.createdHere.get());
  const id = first.conversationId.get();
  choices.tickComputers(id, { allowed: ['device-mac'], cloud: false }, MAC);
  await sendAndWait(first, 'Hello');
  first.close();
  app.leave();

  // Starts a second client with no calls recorded. Its new chat isn't needed and is closed at
  // once.
  (await open()).close();
  const chat = app.open(id);
  app.write(chat, { text: 'And now?' });
  // Sent without waiting for the computer to load, because the sending itself has to wait for it.
  void app.send(chat);
  await until(() => usedComputers().length === 1);
  expect(usedComputers()).toEqual(['device-mac']);
  chat.close();
});

test('editing a waiting message selects its computer again', async () => {
  const chat = await open();
  await until(() => chat.createdHere.get());
  const id = chat.conversationId.get();
  const allowed = ['device-mac', 'device-windows'];
  choices.tickComputers(id, { allowed, cloud: false }, MAC);
  // Being offline keeps the message in the outbox, where it can still be edited.
  app.setDefinitelyOffline(true);
  app.write(chat, { text: 'Do it there' });
  await app.send(chat);
  // The chat moves to another computer after the message was queued, so finding the first one
  // again below proves that editing restored it.
  choices.setLocalDeviceSelection(id, PC);
  const [waiting] = app.chatOutbox(chat).state.get().items;
  expect(waiting && (await app.editQueued(chat, waiting))).toBe(true);
  expect(choices.localDeviceSelectionOf(id).device).toEqual(MAC);
  chat.close();
});
