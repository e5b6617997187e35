/*
 * Tests the channel with fake sockets and fake timers. Before each test, a new channel has already
 * fetched its address and opened a first socket, which isn't ready until the test lets it say so.
 * The tests play the server through `say` and `onclose`, and let time pass to reach pings,
 * timeouts and reconnects. `socket()` gives the newest socket, so a test that needs an earlier one
 * must keep it.
 */
import { newestSocket as socket, sockets } from '@test/fakeSockets';
import type { BrowserInputEvent } from '@/api/endpoints/devices/cloudBrowser';
import { createBrowserChannel } from './browserChannel';

/**
 * The async variant also runs promise callbacks, so even 0 ms lets a fetched address arrive.
 */
const passTime = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const sentTypes = () => socket().heard.map((text) => JSON.parse(text).type);
const ENTER: BrowserInputEvent = { t: 'key', key: 'Enter' };

const url = jest.fn(async () => 'wss://a.example/control?token=s');
const onFocus = jest.fn();
const listener = { onState: jest.fn(), onLost: jest.fn() };
let channel: ReturnType<typeof createBrowserChannel>;

/**
 * Returns the time until another socket opened, in steps of 500 ms. It loops for as long as none
 * opens.
 */
async function untilConnected() {
  const before = sockets.length;
  let waited = 0;
  for (; sockets.length === before; waited += 500) await passTime(500);
  return waited;
}

beforeEach(async () => {
  jest.useFakeTimers();
  sockets.length = 0;
  jest.clearAllMocks();
  channel = createBrowserChannel({ url, onFocus });
  channel.listen(listener);
  // Lets the address arrive, so that `socket()` exists when the test starts.
  await passTime();
});
afterEach(() => channel.close());

test('input is numbered across connections, and accepted only while one is ready', async () => {
  expect(channel.send([ENTER])).toBe(0);
  socket().say({ type: 'ready' });
  // Empty input is refused without using up a number, so the first real input gets 1.
  expect([channel.send([]), channel.send([ENTER]), channel.send([ENTER])]).toEqual([0, 1, 2]);
  expect(socket().heard.map((text) => JSON.parse(text))).toEqual([
    { type: 'input', id: 1, events: [ENTER] },
    { type: 'input', id: 2, events: [ENTER] },
  ]);
  socket().onclose?.();
  expect([channel.ready(), channel.send([ENTER])]).toEqual([false, 0]);
  await untilConnected();
  socket().say({ type: 'ready' });
  // Inputs 1 and 2 went over the first socket; the count goes on over the second.
  expect(channel.send([ENTER])).toBe(3);
  channel.close();
  expect([channel.ready(), channel.send([ENTER])]).toEqual([false, 0]);
  // Exceeds the longest pause of 60 s, so a reconnect after `close()` would show up as a third
  // socket.
  await passTime(100_000);
  expect(sockets).toHaveLength(2);
});

test('the pauses between attempts to connect grow until the server is ready', async () => {
  const waits: number[] = [];
  for (let attempt = 0; attempt < 6; attempt += 1) {
    socket().onerror?.();
    waits.push(await untilConnected());
  }
  // The pause doubles up to 40 s; the next would be 80 s and is capped at 60 s.
  expect(waits).toEqual([5000, 10_000, 20_000, 40_000, 60_000, 60_000]);
  socket().say({ type: 'ready' });
  socket().say({ type: 'ready' });
  socket().onclose?.();
  expect(await untilConnected()).toBe(5000);
});

test.each<[string, () => void]>([
  ['an empty address', () => url.mockResolvedValueOnce('')],
  ['a failed request for the address', () => url.mockRejectedValueOnce(new Error('Offline'))],
  ['an address that never comes', () => url.mockImplementationOnce(() => new Promise(() => {}))],
])('after %s, the next attempt can succeed', async (_, prepare) => {
  prepare();
  socket().onclose?.();
  // Spans two pauses, since the attempt with the bad address opens no socket.
  await untilConnected();
  socket().say({ type: 'ready' });
  expect(channel.ready()).toBe(true);
});

test.each<[string, () => Promise<void>]>([
  ['never becomes ready', () => passTime(3000)],
  [
    'doesn’t answer a ping',
    async () => {
      socket().say({ type: 'ready' });
      await passTime(15_000);
      expect(sentTypes()).toEqual(['ping']);
      // The limit is more than 4000 ms of silence and the check runs every 500 ms, so the
      // connection ends at 4500.
      await passTime(4500);
    },
  ],
  [
    'fails to send',
    async () => {
      socket().say({ type: 'ready' });
      socket().send = () => {
        throw new Error('Closed');
      };
      expect(channel.send([ENTER])).toBe(0);
    },
  ],
])('a connection that %s is replaced', async (_, happen) => {
  const first = socket();
  await happen();
  // 3 is `WebSocket.CLOSED`.
  expect([channel.ready(), first.readyState]).toEqual([false, 3]);
  await untilConnected();
  // A late event of the old socket must not disturb its successor. The channel has removed the
  // handler, hence the optional call.
  first.onclose?.();
  socket().say({ type: 'ready' });
  expect(channel.ready()).toBe(true);
});

test('drained() resolves when the input was applied or lost, or after a timeout', async () => {
  const resolved: string[] = [];
  const waitUntilDrained = (name: string) => void channel.drained().then(() => resolved.push(name));
  waitUntilDrained('nothing ready');
  socket().say({ type: 'ready' });
  waitUntilDrained('nothing sent');
  await passTime();
  expect(resolved.splice(0)).toEqual(['nothing ready', 'nothing sent']);

  channel.send([ENTER]);
  waitUntilDrained('first');
  channel.send([ENTER]);
  waitUntilDrained('second');
  // Confirms only input 1. "second" waits for input 2, so it resolves through its timeout of 5000
  // ms.
  socket().say({ type: 'state', id: 1, active: true });
  await passTime();
  expect(resolved.splice(0)).toEqual(['first']);
  await passTime(5000);
  expect(resolved.splice(0)).toEqual(['second']);

  // The timeout settled the earlier promise, but input 2 is still unconfirmed, so a new call waits
  // again.
  waitUntilDrained('lost');
  socket().onclose?.();
  await passTime();
  expect(listener.onLost.mock.calls).toEqual([[[ENTER]]]);
  await untilConnected();
  socket().say({ type: 'ready' });
  waitUntilDrained('after the loss');
  await passTime();
  expect(resolved).toEqual(['lost', 'after the loss']);
});

test('unconfirmed input causes an early ping, and regular pings continue in spite of other messages', async () => {
  socket().say({ type: 'ready' });
  channel.send([ENTER]);
  // The check at 1500 ms isn't beyond the limit yet; the one at 2000 is.
  await passTime(2000);
  expect(sentTypes()).toEqual(['input', 'ping']);
  for (let second = 0; second < 15; second += 1) {
    // This id becomes NaN and confirms nothing, but each message breaks the silence. So no early
    // ping follows, and the regular one comes 15 s after the last, at 17 s.
    socket().say({ type: 'state', id: 'none' });
    await passTime(1000);
  }
  expect(sentTypes()).toEqual(['input', 'ping', 'ping']);
});

test('confirmed states go to the listener, single changes of the focus to onFocus', () => {
  socket().say({ type: 'ready' });
  channel.send([ENTER]);
  // None of these may reach a callback: invalid JSON, an array, an unknown type, and a state with
  // neither an id nor the focus.
  for (const message of ['<html>', '[1]', { type: 'news' }, { type: 'state', url: 'a' }])
    socket().say(message);
  // An id above the last one sent confirms everything in flight. As this message has an id, its
  // focus is part of the state and doesn't reach `onFocus`.
  socket().say({ type: 'state', id: 99, active: true, editable_focused: true, tabs: 'none' });
  socket().say({ type: 'state', editable_focused: true });
  const state = { active: true, editable_focused: true, tabs: undefined };
  expect(listener.onState.mock.calls).toEqual([[state, [ENTER]]]);
  expect(onFocus.mock.calls).toEqual([[true]]);
});
