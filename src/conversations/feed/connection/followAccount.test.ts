/*
 * Runs the account feed against a recording server on a fake clock, and checks when the stream is
 * opened, closed or replaced and what is requested meanwhile. `beforeEach` sets the server's
 * answers, then `follow` loads fresh modules, signs in and waits for the first connection. The
 * tests drive the functions it returns, advance time and count the recorded requests. `stop` keeps
 * the end function of the latest `follow`, so the feed also ends when a test fails midway.
 */
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';

const server = recordingServer();
const time = quickTime();
/**
 * Does nothing at first, so that `afterEach` also works if `follow` fails before it has a feed to
 * end.
 */
let stop = () => {};

beforeEach(() => {
  // Feeds send a snapshot and then nothing. All other requests return nothing new.
  server.answer((request, response) => {
    if (!request.url?.includes('/session/events?')) return response.end('{"threads":[]}');
    // The response is written to but not ended, so the client sees a stream that stays open.
    response.write('data: {"type":"snapshot","list_changed":false}\n\n');
  });
});
afterEach(() => stop());

async function follow() {
  // The reset has to come before the `require` calls. Together they then share one fresh set of
  // modules, and the store read here is the one that `followAccount` writes to.
  jest.resetModules();
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  const { QueryClient }: typeof import('@tanstack/react-query') = require('@tanstack/react-query');
  const store: typeof import('@/conversations/activity/activityStore') = require('@/conversations/activity/activityStore');
  const streams: typeof import('@/conversations/activity/detailedStreams') = require('@/conversations/activity/detailedStreams');
  const calm: typeof import('@/update/calm/quiescence') = require('@/update/calm/quiescence');
  const phases: typeof import('@test/platform/system/appState') = require('@test/platform/system/appState');
  const network: typeof import('@/api/connection/reconnects') = require('@/api/connection/reconnects');
  const states: typeof import('@/conversations/activity/replyStates') = require('@/conversations/activity/replyStates');
  const { followAccount }: typeof import('./followAccount') = require('./followAccount');
  // Must precede `followAccount`: without an access token the stream closes as signed out and
  // sends no request.
  session.setAuth({ id: 'u' }, 'token', '');
  stop = followAccount('u', new QueryClient());
  const connection = () => store.getChatActivitySnapshot().connection;
  await time.until(() => connection() === 'connected', 0);
  return { ...store, ...states, ...streams, ...calm, ...network, ...phases, connection };
}

const calls = (start: string) => server.received.filter((call) => call.startsWith(start));
const feeds = () => calls('GET /session/events?').length;

test('the feed is closed while the app is switched to a new version, and opened again after it', async () => {
  const app = await follow();
  app.setAppQuiescing(true);
  expect(app.connection()).toBe('disconnected');
  // Twice the interval of the regular check, so a check left running after the pause would have
  // had its turn.
  jest.advanceTimersByTime(20_000);
  await time.rest();
  expect(feeds()).toBe(1);
  app.setAppQuiescing(false);
  await time.until(() => app.connection() === 'connected', 0);
  expect(feeds()).toBe(2);
});

/** Advances the fake clock in steps, so that requests can be answered in between. */
async function pass(seconds: number) {
  for (let second = 0; second < seconds; second += 1) {
    jest.advanceTimersByTime(1000);
    // Gives pending responses a turn between two steps. Without it, all the seconds would pass
    // before any answer arrives.
    await new Promise(setImmediate);
  }
}

test('in the background the server is asked nothing, even if it fails', async () => {
  const app = await follow();
  app.startConversationActivity('c', { session_id: 's' });
  app.openDetailedStream('c');
  app.setAppPhase('background');
  await time.rest();
  // Drops the requests made while the app was active, so that only those sent from the background
  // are compared.
  server.reset();
  server.answer({ status: 500 });
  await pass(600);
  // No timer may be left either: a pending retry or regular check would be counted here even if it
  // hadn't asked the server yet.
  expect([server.received, jest.getTimerCount()]).toEqual([[], 0]);
});

test('the stream reconnects at once when the network is back', async () => {
  const app = await follow();
  server.answer({ status: 500 });
  // Going to the background and back closes the working stream and opens a new one, which meets
  // the failing server.
  app.setAppPhase('background');
  app.setAppPhase('active');
  await time.until(() => app.connection() === 'offline', 0);
  await pass(20);
  // Counted after 20 seconds of failures, so that exactly one more feed request can be expected
  // once the network is back.
  const count = feeds();
  server.answer((_, response) => response.write('data: {"type":"snapshot","list_changed":false}\n\n'));
  app.noteReconnect();
  await time.until(() => app.connection() === 'connected', 0);
  expect(feeds()).toBe(count + 1);
});

test('a chat that was deleted elsewhere is asked for once', async () => {
  const chat = '0b0e7c0a-0000-4000-8000-000000000001';
  server.answer((request, response) => {
    if (request.url?.includes('/messages')) {
      return response.writeHead(404).end('{"detail":"Conversation not found"}');
    }
    if (!request.url?.includes('/session/events?')) return response.end('{"threads":[]}');
    // Naming the chat in `reconcile_conversation_ids` is what makes the client read its messages,
    // which the server answers with 404.
    const snapshot = { type: 'snapshot', list_changed: false, reconcile_conversation_ids: [chat] };
    response.write(`data: ${JSON.stringify(snapshot)}\n\n`);
  });
  await follow();
  const reads = () => calls(`GET /conversations/${chat}/messages`).length;
  await time.until(reads);
  // Ten more seconds, a full interval of the regular check, in which a second read would show up.
  for (let step = 0; step < 10; step += 1) {
    await time.rest();
    jest.advanceTimersByTime(1000);
  }
  expect(reads()).toBe(1);
});

// The two times lie on either side of the limit for silence: after 20 seconds the first feed stays
// the only one, after 31 seconds a second one is requested.
test.each([
  ['is left alone when it was heard lately', 20_000, 1],
  ['is opened anew when it has been silent', 31_000, 2],
])('a feed that a screen asks about %s', async (_, silentMs, count) => {
  const app = await follow();
  jest.advanceTimersByTime(silentMs);
  app.verifyLiveActivity();
  // A new stream sends its request from a timer with no delay, which runs only when the fake clock
  // is advanced.
  jest.advanceTimersByTime(0);
  await time.rest();
  jest.advanceTimersByTime(0);
  await time.until(() => feeds() === count, 0);
});

test('the server learns which replies are read on streams of their own', async () => {
  const app = await follow();
  // Takes the list of ids as raw JSON text, so a body of `{"conversation_ids":["c"]}` gives
  // `["c"]`.
  const told = () =>
    calls('POST /session/events/attached').map((call) => /"conversation_ids":(.*)}/.exec(call)?.[1]);
  const close = app.openDetailedStream('c');
  await time.until(() => told().length);
  await time.rest();

  // A chat that is closed and opened again at once isn't reported.
  close();
  jest.advanceTimersByTime(1000);
  const closeAgain = app.openDetailedStream('c');
  jest.advanceTimersByTime(5000);
  await time.rest();
  closeAgain();
  await time.until(() => told().length > 1);
  // The empty list comes from `closeAgain`. Had the gap of one second been reported, there would
  // be further entries between these two.
  expect(told()).toEqual(['["c"]', '[]']);

  // A new feed is told even if the chat is closed and opened in between.
  const closeLast = app.openDetailedStream('c');
  await time.until(() => told().length > 2);
  // Replaces the feed while the chat is still open. The list is the same as in the third report,
  // yet it has to be sent again for the new feed.
  app.setAppPhase('background');
  app.setAppPhase('active');
  await time.until(() => app.connection() === 'connected', 0);
  closeLast();
  app.openDetailedStream('c');
  await time.until(() => told().length > 3);
  expect(told().slice(2)).toEqual(['["c"]', '["c"]']);
});
