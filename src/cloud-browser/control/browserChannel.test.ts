import { newestSocket as line, sockets } from '@test/fakeSockets';
import type { BrowserInputEvent } from '@/api/endpoints/devices/cloudBrowser';
import { createBrowserChannel } from './browserChannel';

const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const types = () => line().heard.map((text) => JSON.parse(text).type);
const ENTER: BrowserInputEvent = { t: 'key', key: 'Enter' };

const url = jest.fn(async () => 'wss://a.example/control?token=s');
const onFocus = jest.fn();
const listener = { onState: jest.fn(), onLost: jest.fn() };
let channel: ReturnType<typeof createBrowserChannel>;

async function untilConnected() {
  const before = sockets.length;
  let waited = 0;
  for (; sockets.length === before; waited += 500) await pass(500);
  return waited;
}

beforeEach(async () => {
  jest.useFakeTimers();
  sockets.length = 0;
  jest.clearAllMocks();
  channel = createBrowserChannel({ url, onFocus });
  channel.listen(listener);
  await pass();
});
afterEach(() => channel.close());

test('input is numbered through all connections, and taken only while one is ready', async () => {
  expect(channel.send([ENTER])).toBe(0);
  line().say({ type: 'ready' });
  expect([channel.send([]), channel.send([ENTER]), channel.send([ENTER])]).toEqual([0, 1, 2]);
  expect(line().heard.map((text) => JSON.parse(text))).toEqual([
    { type: 'input', id: 1, events: [ENTER] },
    { type: 'input', id: 2, events: [ENTER] },
  ]);
  line().onclose?.();
  expect([channel.ready(), channel.send([ENTER])]).toEqual([false, 0]);
  await untilConnected();
  line().say({ type: 'ready' });
  expect(channel.send([ENTER])).toBe(3);
  channel.close();
  expect([channel.ready(), channel.send([ENTER])]).toEqual([false, 0]);
  await pass(100_000);
  expect(sockets).toHaveLength(2);
});

test('attempts become rarer until the server is ready', async () => {
  const waits: number[] = [];
  for (let attempt = 0; attempt < 6; attempt += 1) {
    line().onerror?.();
    waits.push(await untilConnected());
  }
  expect(waits).toEqual([5000, 10_000, 20_000, 40_000, 60_000, 60_000]);
  line().say({ type: 'ready' });
  line().say({ type: 'ready' });
  line().onclose?.();
  expect(await untilConnected()).toBe(5000);
});

test.each<[string, () => void]>([
  ['no address', () => url.mockResolvedValueOnce('')],
  ['no answer for an address', () => url.mockRejectedValueOnce(new Error('Offline'))],
  ['a late address', () => url.mockImplementationOnce(() => new Promise(() => {}))],
])('%s is only one attempt', async (_, prepare) => {
  prepare();
  line().onclose?.();
  await untilConnected();
  line().say({ type: 'ready' });
  expect(channel.ready()).toBe(true);
});

test.each<[string, () => Promise<void>]>([
  ['never gets ready', () => pass(3000)],
  [
    'leaves a ping without an answer',
    async () => {
      line().say({ type: 'ready' });
      await pass(15_000);
      expect(types()).toEqual(['ping']);
      await pass(4500);
    },
  ],
  [
    'breaks while something is sent',
    async () => {
      line().say({ type: 'ready' });
      line().send = () => {
        throw new Error('Closed');
      };
      expect(channel.send([ENTER])).toBe(0);
    },
  ],
])('a connection that %s is given up', async (_, happen) => {
  const first = line();
  await happen();
  expect([channel.ready(), first.readyState]).toEqual([false, 3]);
  await untilConnected();
  first.onclose?.();
  line().say({ type: 'ready' });
  expect(channel.ready()).toBe(true);
});

test('what waits for input goes on when that was applied, lost, or took too long', async () => {
  const ends: string[] = [];
  const drain = (name: string) => void channel.drained().then(() => ends.push(name));
  drain('nothing ready');
  line().say({ type: 'ready' });
  drain('nothing sent');
  await pass();
  expect(ends.splice(0)).toEqual(['nothing ready', 'nothing sent']);

  channel.send([ENTER]);
  drain('first');
  channel.send([ENTER]);
  drain('second');
  line().say({ type: 'state', id: 1, active: true });
  await pass();
  expect(ends.splice(0)).toEqual(['first']);
  await pass(5000);
  expect(ends.splice(0)).toEqual(['second']);

  drain('lost');
  line().onclose?.();
  await pass();
  expect(listener.onLost.mock.calls).toEqual([[[ENTER]]]);
  await untilConnected();
  line().say({ type: 'ready' });
  drain('after the loss');
  await pass();
  expect(ends).toEqual(['lost', 'after the loss']);
});

test('input without an answer is asked for early, and steady answers keep no ping away', async () => {
  line().say({ type: 'ready' });
  channel.send([ENTER]);
  await pass(2000);
  expect(types()).toEqual(['input', 'ping']);
  for (let second = 0; second < 15; second += 1) {
    line().say({ type: 'state', id: 'none' });
    await pass(1000);
  }
  expect(types()).toEqual(['input', 'ping', 'ping']);
});

test('the state goes to the listener, a change of focus by itself to whoever asked', () => {
  line().say({ type: 'ready' });
  channel.send([ENTER]);
  for (const message of ['<html>', '[1]', { type: 'news' }, { type: 'state', url: 'a' }]) line().say(message);
  line().say({ type: 'state', id: 99, active: true, editable_focused: true, tabs: 'none' });
  line().say({ type: 'state', editable_focused: true });
  const state = { active: true, editable_focused: true, tabs: undefined };
  expect(listener.onState.mock.calls).toEqual([[state, [ENTER]]]);
  expect(onFocus.mock.calls).toEqual([[true]]);
});
