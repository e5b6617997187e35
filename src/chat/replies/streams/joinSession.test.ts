/*
 * Checks joinSession and the growing pause of createRejoinPause against a recording server under
 * controlled time. The join tests queue the server's answers, load fresh modules, join chat 'c'
 * and wait until the handle says it is closed. They then compare the order of reported texts and
 * errors, or of requested paths.
 */
import type { ServerResponse } from 'node:http';
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';
import { createRejoinPause } from './rejoinPause';

const server = recordingServer();
const time = quickTime();

function load() {
  jest.resetModules();
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  const join: typeof import('./joinSession') = require('./joinSession');
  const streams: typeof import('@/conversations/activity/detailedStreams') = require('@/conversations/activity/detailedStreams');
  session.setAuth({ id: 'u' }, 'token', '');
  return { ...join, ...streams, session };
}

const sendAndStayOpen = (record: object) => (_: unknown, response: ServerResponse) => {
  response.write(`data: ${JSON.stringify(record)}\n\n`);
};

// In the silent case 'So that' is already shown and the offset is 3, so 'So ' is kept and 'far'
// follows, which gives 'So far'. Nothing more arrives, so the idle timeout is reported next.
test.each([
  ['no reply is running', sendAndStayOpen({ type: 'no_stream' }), []],
  ['another stream of this screen took over', sendAndStayOpen({ type: 'superseded' }), []],
  ['the server has an error', { status: 502 }, ['Reconnect failed (HTTP 502)']],
  [
    'the stream is silent',
    sendAndStayOpen({ type: 'state', state: { partial_content: 'far', partial_offset: 3 } }),
    ['So far', 'Reconnect idle timeout'],
  ],
])('joining a reply when %s', async (_, answer, expected) => {
  server.answer(answer);
  const app = load();
  const reports: string[] = [];
  const handle = app.joinSession({
    conversationId: 'c',
    resume: { text: 'So that', thinking: '', tools: [] },
    onState: (text) => reports.push(text),
    onEvent: () => {},
    onError: ({ message }) => reports.push(message),
    onClose: () => {},
  });
  // True at once, because joinSession registers the reader before its deferred read begins.
  // Closing has to release it again, with or without an error.
  expect(app.hasOpenReader('c')).toBe(true);
  await time.until(handle.isClosed);
  expect(reports).toEqual(expected);
  expect(app.hasOpenReader('c')).toBe(false);
});

test('an expired token is renewed before joining', async () => {
  server.answer(
    { body: { access_token: 'new', refresh_token: 'new' } },
    sendAndStayOpen({ type: 'no_stream' }),
  );
  const app = load();
  app.session.setAuth({ id: 'u' }, 'old', 'refresh');
  const noListeners = { onEvent() {}, onError() {}, onClose() {} };
  const handle = app.joinSession({ conversationId: 'c', ...noListeners });
  await time.until(handle.isClosed);
  // Splitting 'GET /path?query' at spaces and question marks leaves the path at index 1.
  expect(server.received.map((call) => call.split(/[? ]/)[1])).toEqual([
    '/auth/refresh',
    '/session/join-stream/c',
  ]);
});

test('the pause before joining again grows until an event arrives', () => {
  const pause = createRejoinPause();
  // Doubling 8000 would give 16000, so the cap of 10000 applies from the sixth pause on.
  expect(Array.from({ length: 7 }, pause.nextMs)).toEqual([500, 1000, 2000, 4000, 8000, 10_000, 10_000]);
  pause.reset();
  expect(pause.nextMs()).toBe(500);
});
