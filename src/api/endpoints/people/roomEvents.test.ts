/*
 * Tests `subscribeRoom` against a local server that records requests and keeps the streams open
 * until a test cuts them. Timeouts are faked, so the tests move through the retry delays by hand,
 * while network traffic runs for real. Before each test ana signs in again and the lists of
 * streams and tokens start empty.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { recordingServer } from '@test/recordingServer';

type RoomEvents = typeof import('./roomEvents');

let rooms: RoomEvents;
let session: typeof import('@/api/session/session').session;
const server = recordingServer();
let openStreams: ServerResponse[] = [];
let tokens: (string | undefined)[] = [];

const openStream = (request: IncomingMessage, response: ServerResponse) => {
  tokens.push(request.headers.authorization);
  openStreams.push(response);
  response.writeHead(200, { 'Content-Type': 'text/event-stream' }).flushHeaders();
};
const refuseToken = (request: IncomingMessage, response: ServerResponse) => {
  tokens.push(request.headers.authorization);
  response.writeHead(401).end('{}');
};

/**
 * Lets the event loop turn until the condition holds. `setImmediate` isn't faked, so sockets make
 * progress in between.
 */
async function until(condition: () => boolean) {
  while (!condition()) await new Promise((resolve) => setImmediate(resolve));
}

beforeAll(async () => {
  rooms = require('./roomEvents');
  session = require('@/api/session/session').session;
});
beforeEach(async () => {
  openStreams = [];
  tokens = [];
  // The middle part of the token holds an expiry time in seconds, one hour ahead, so that the
  // first stream request goes out without a refresh before it.
  const inAnHour = Buffer.from(JSON.stringify({ exp: Date.now() / 1000 + 3600 })).toString('base64url');
  await session.setAuth({ id: 'ana' }, `x.${inAnHour}.x`, 'refresh');
  // Faking `setImmediate` or `nextTick` too would stall `until` and Node's streams.
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'Date', 'performance'] });
});
afterEach(() => jest.useRealTimers());

test('reconnects after a cut, with a longer delay each time until an event arrives', async () => {
  server.answer(openStream);
  const events: string[] = [];
  let drops = 0;
  const room = rooms.subscribeRoom(
    'r/1',
    (event) => events.push(event.type),
    () => {
      drops += 1;
    },
  );

  await until(() => openStreams.length === 1);
  // One complete event, then the start of a second. The rest arrives with the end of the stream
  // and lacks the closing blank line, yet the event must be reported.
  openStreams[0]?.write('data: {"type":"message"}\n\ndata: {"type":"history_cl');
  await until(() => events.length === 1);
  openStreams[0]?.end('eared"}\n');
  await until(() => drops === 1);
  expect(events).toEqual(['message', 'history_cleared']);

  // Pairs of connection number and the wait before it. The events on the first stream keep its
  // delay at 1000 ms; the second stream brings none, so the next wait doubles to 2000.
  for (const [count, waitMs] of [
    [2, 1000],
    [3, 2000],
  ] as const) {
    // One millisecond early there must be no new request. The retry timer is already set here,
    // because it starts right after `onDrop` returns.
    jest.advanceTimersByTime(waitMs - 1);
    expect(server.received).toHaveLength(count - 1);
    jest.advanceTimersByTime(1);
    await until(() => openStreams.length === count);
    openStreams.at(-1)?.destroy();
    await until(() => drops === count);
  }

  room.abort();
  // Longer than the longest retry delay, so a timer that survived `abort` would show up as a
  // fourth request.
  jest.advanceTimersByTime(60_000);
  await new Promise((resolve) => setImmediate(resolve));
  expect(server.received).toEqual(Array(3).fill('GET /rooms/r%2F1/stream'));
});

test('reconnects after a change of network', async () => {
  server.answer(openStream);
  let drops = 0;
  const room = rooms.subscribeRoom(
    'r',
    () => {},
    () => {
      drops += 1;
    },
  );
  await until(() => openStreams.length === 1);
  // The server leaves the stream open, so the drop can only come from the client's side.
  require('@/api/connection/reconnects').noteReconnect();
  await until(() => drops === 1);
  jest.advanceTimersByTime(1000);
  await until(() => openStreams.length === 2);
  room.abort();
});

test('refreshes a refused token once', async () => {
  const renewal = { body: { access_token: 'new', refresh_token: 'new' } };
  // Answers in order: refusal, new tokens, second refusal, open stream. The last one stays unused,
  // because the test ends before the next retry.
  server.answer(refuseToken, renewal, refuseToken, openStream);
  let drops = 0;
  const room = rooms.subscribeRoom(
    'r',
    () => {},
    () => {
      drops += 1;
    },
  );
  await until(() => drops === 1);
  jest.advanceTimersByTime(1000);
  await until(() => drops === 2);
  expect(tokens.at(-1)).toBe('Bearer new');
  // The second refusal must not lead to another refresh.
  expect(server.received).toEqual([
    'GET /rooms/r/stream',
    'POST /auth/refresh {"refresh_token":"refresh"}',
    'GET /rooms/r/stream',
  ]);
  room.abort();
});

test('reports no events after another account has signed in', async () => {
  server.answer(openStream);
  const heard = jest.fn();
  const room = rooms.subscribeRoom('r', heard);
  await until(() => openStreams.length === 1);
  // The stream opened for ana is still connected when ben signs in.
  await session.setAuth({ id: 'ben' }, 'b', 'b');

  let closed = false;
  openStreams[0]?.on('close', () => {
    closed = true;
  });
  openStreams[0]?.write('data: {"type":"message"}\n\n');
  await until(() => closed);
  // The subscription must have ended by itself: no event is reported and no second request
  // follows, even before `abort`.
  jest.advanceTimersByTime(60_000);
  expect(heard).not.toHaveBeenCalled();
  expect(server.received).toHaveLength(1);
  room.abort();
});
