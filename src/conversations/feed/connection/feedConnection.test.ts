/*
 * Runs the feed connection against a local server that records each request, on a clock that the
 * tests move forward. A test scripts the answers with `answerFeeds` or its own handler, loads the
 * modules and then looks at the requests to `/session/events` and at the connection state on
 * screen. `stop` belongs to the latest `load` and runs after each test, so that no stream or timer
 * outlives it.
 */
import type { IncomingMessage } from 'node:http';
import { loadFeed } from '@test/feedModules';
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';

const server = recordingServer();
const time = quickTime();
/**
 * Does nothing until `load` replaces it, so the cleanup also works if a test fails earlier.
 */
let stop = () => {};

afterEach(() => stop());

async function load() {
  const modules = await loadFeed();
  const connection = modules.createFeedConnection(modules.feed);
  stop = () => {
    modules.feed.end();
    connection.close();
  };
  return { ...modules, connection };
}

const feeds = () => server.received.filter((call) => call.startsWith('GET /session/events'));
const isFeed = (request: IncomingMessage) => request.url?.includes('/session/events');

type FeedAnswer = number | { cursor?: string };

/**
 * Each answer is either a status that refuses the feed, or a feed that sends a snapshot and stays open. The last one is
 * repeated.
 */
function answerFeeds(...answers: FeedAnswer[]) {
  server.answer((request, response) => {
    if (!isFeed(request)) return response.end('{}');
    // Answers are used up until one is left, which then stays for all later requests.
    const answer = answers.length > 1 ? answers.shift() : answers[0];
    if (typeof answer === 'number') return response.writeHead(answer).end();
    response.write(`data: ${JSON.stringify({ type: 'snapshot', list_changed: false, ...answer })}\n\n`);
    // A line that starts with a colon is a comment in an event stream. It carries no record, but
    // shows that the connection is alive.
    const pings = setInterval(() => response.write(': ping\n\n'), 15_000);
    response.on('close', () => clearInterval(pings));
  });
}

test('failed connections are tried again after longer and longer pauses', async () => {
  answerFeeds(500);
  const { connection, getChatActivitySnapshot } = await load();
  connection.connect();
  const isOffline = () => getChatActivitySnapshot().connection === 'offline';
  // Pauses double from 500 ms. The sixth would be 16,000 ms and is cut to 15,000, where it stays.
  for (const pause of [500, 1000, 2000, 4000, 8000, 15_000, 15_000]) {
    await time.until(isOffline, 0);
    const count = feeds().length;
    jest.advanceTimersByTime(pause - 1);
    expect(isOffline()).toBe(true);
    jest.advanceTimersByTime(1);
    expect(isOffline()).toBe(false);
    await time.until(() => feeds().length > count, 0);
  }
});

test('after four minutes the stream is renewed at the same position', async () => {
  answerFeeds({ cursor: '7' }, {});
  const { connection, getChatActivitySnapshot, subscribeChatActivity } = await load();
  connection.connect();
  await time.until(() => getChatActivitySnapshot().cursor === '7');
  const told = new Set<string>();
  subscribeChatActivity(() => told.add(getChatActivitySnapshot().connection));
  const openedAt = Date.now();
  await time.until(() => feeds().length === 2, 500);
  expect(feeds()[1]).toContain('cursor=7');
  // 24 steps of ten seconds are four minutes; rounding absorbs small delays.
  expect(Math.round((Date.now() - openedAt) / 10_000)).toBe(24);
  expect([...told]).not.toContain('offline');
});

// The last column is the index of the first request without proofs, or null if they are never left
// out. With three times 503 and then a feed, requests 0 to 2 carry proofs and request 3 doesn't.
test.each([
  ['refuses', [422], 1],
  ['is down for three times in a row with', [503, 503, 503], 3],
  ['refuses only the token of', [401], null],
])('proofs of what is shown: the server %s a connection that has them', async (_, statuses, leftOutFrom) => {
  answerFeeds(...statuses, {});
  const { connection, startConversationActivity } = await load();
  // Without a running reply there would be nothing to prove, and no request would carry `resume=`.
  startConversationActivity('c', { session_id: 's', partial_content: 'Shown' });
  connection.connect();
  await time.until(() => feeds().length > statuses.length);
  const proven = feeds().map((call) => call.includes('resume='));
  expect(proven).toEqual(proven.map((_has, index) => leftOutFrom === null || index < leftOutFrom));
});

test('a refused token is renewed once, however long it should last by the clock', async () => {
  const { connection, session, getChatActivitySnapshot } = await load();
  // By its expiry, in seconds, the token is good for another hour. Only the 401 can reveal that it
  // has to be renewed.
  const inAnHour = Buffer.from(JSON.stringify({ exp: Date.now() / 1000 + 3600 })).toString('base64url');
  await session.setAuth({ id: 'u' }, `x.${inAnHour}.x`, 'refresh');
  server.answer((request, response) => {
    if (request.url?.includes('/auth/refresh')) {
      return response.end('{"access_token":"new","refresh_token":"next"}');
    }
    if (request.headers.authorization !== 'Bearer new') return response.writeHead(401).end();
    response.write('data: {"type":"snapshot","list_changed":false}\n\n');
  });
  connection.connect();
  await time.until(() => getChatActivitySnapshot().connection === 'connected');
  // One request with the refused token and one with the new one.
  expect(feeds()).toHaveLength(2);
});
