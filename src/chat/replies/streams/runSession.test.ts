/*
 * Checks how runSession sends a message, retries it and reports the outcome, using a recording
 * server and controlled time. `load` gives each test fresh modules with a chosen sign-in and
 * consent, `start` runs a message and collects its callbacks in order as short words, and `stream`
 * plays the server's side piece by piece. A test queues its answers before the start, waits for
 * 'closed' and compares the list, so both the kind and the order of callbacks count.
 */
import type { ServerResponse } from 'node:http';
import { faultsOf } from '@test/faultsOf';
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';
import type { RunOptions } from './runSession';

const server = recordingServer();
const time = quickTime();

/**
 * The modules are required after the reset, so that runSession and the session set here share one
 * fresh instance. An empty token leaves the user signed out. The consent requester answers with
 * `consents` at first and with `agreesAnew` when runSession forces the question.
 */
function load({ token = 'token', consents = true, agreesAnew = true } = {}) {
  jest.resetModules();
  const run: typeof import('./runSession') = require('./runSession');
  const sessions: typeof import('@/api/session/session') = require('@/api/session/session');
  const gates: typeof import('@/api/request/gates/gateRequesters') = require('@/api/request/gates/gateRequesters');
  if (token) sessions.session.setAuth({ id: 'u' }, token, '');
  gates.installAiDataConsentRequester(async (force) => (force ? agreesAnew : consents));
  return run.runSession;
}

type Run = ReturnType<typeof start>;
function start(runSession = load(), options: Partial<RunOptions> = {}) {
  const reports: string[] = [];
  const handle = runSession({
    conversationId: 'c',
    message: 'Hi',
    clientMsgId: 'm-1',
    onAccepted: () => reports.push('accepted'),
    onRejected: () => reports.push('rejected'),
    onEvent: (event) => reports.push(event.type),
    onError: ({ message }) => reports.push(message),
    onClose: () => reports.push('closed'),
    ...options,
  });
  return { reports, handle };
}
const isOver = ({ reports }: Run) => reports.includes('closed');

/**
 * Waits for a turn of the event loop after each piece, so that the pieces can arrive separately.
 * With `ends` false the response stays open, and the client has to close by itself.
 */
const stream =
  (pieces: readonly string[], { accepted = '1', ends = true } = {}) =>
  async (_: unknown, response: ServerResponse) => {
    response.writeHead(200, { 'X-QEL-Message-Accepted': accepted });
    response.flushHeaders();
    for (const piece of pieces) {
      response.write(piece);
      await new Promise(setImmediate);
    }
    if (ends) response.end();
  };
/**
 * Leaves the request without an answer, so the 15 second limit for the response headers ends the
 * attempt.
 */
const silent = () => {};
const broken = (_: unknown, response: ServerResponse) => response.destroy();
const EVENT = 'data: {"type":"message","content":"a"}\n\n';
const LOST = 'The reply may be incomplete — please send again.';

// The first case splits a record inside the word 'data' and another line break between \r and \n.
// The unreadable record and [DONE] cause no report, but the last record counts even without a
// blank line after it. In the second case one answer serves four requests, the first and three
// retries.
test.each([
  [
    'records that are split, unreadable or incomplete, and comments',
    [
      stream([
        ': ping\n\nda',
        'ta: {"type":"title"}\r',
        '\n\r\ndata: {\n\ndata: [DONE]\n\ndata:{"type":"done"}',
      ]),
    ],
    ['accepted', 'title', 'done', 'closed'],
  ],
  [
    'only server errors',
    [{ status: 503 }],
    ['Could not reach the server (HTTP 503). Check your connection.', 'closed'],
  ],
  ['two lost requests, then a reply', [silent, broken, stream([EVENT])], ['accepted', 'message', 'closed']],
  [
    'a reply that becomes silent',
    [stream([EVENT], { ends: false })],
    ['accepted', 'message', `Connection lost (idle timeout). ${LOST}`, 'closed'],
  ],
  [
    'a refusal',
    [stream([], { accepted: '0', ends: false })],
    ['rejected', 'Request rejected (idle timeout)', 'closed'],
  ],
  [
    'an error after which no further attempt is made',
    [{ status: 404, body: { detail: 'No such chat' } }],
    ['Stream failed (HTTP 404): {"detail":"No such chat"}', 'closed'],
  ],
])('%s', async (_, answers, reports) => {
  server.answer(...answers);
  const run = start();
  await time.until(() => isOver(run));
  expect(run.reports).toEqual(reports);
  // The id must be the same in every attempt, so that a repeated message can be recognized.
  for (const request of server.received) expect(request).toContain('"client_msg_id":"m-1"');
});

// No timer is advanced here. The run begins in a microtask, so the message goes out and the reply
// is read all the same.
test("a message is sent in the background, where timers don't run", async () => {
  server.answer(stream([EVENT]));
  const run = start();
  await time.rest();
  expect(run.reports).toEqual(['accepted', 'message', 'closed']);
});

test('the pauses between attempts grow', async () => {
  server.answer({ status: 503 });
  start();
  // The pauses are 800 times 1, 2 and 4. One millisecond before a pause ends, the number of
  // requests must not have grown; the last millisecond releases the next one.
  for (const [index, pause] of [800, 1600, 3200].entries()) {
    await time.rest();
    jest.advanceTimersByTime(pause - 1);
    await time.rest();
    expect(server.received).toHaveLength(index + 1);
    jest.advanceTimersByTime(1);
  }
  await time.until(() => server.received.length === 4);
});

test.each([
  ['nobody is signed in', { token: '' }, 'Not authenticated'],
  [
    "the user doesn't consent to sharing data with AI providers",
    { consents: false },
    'AI_DATA_CONSENT_REQUIRED',
  ],
])('nothing is sent when %s', async (_, options, message) => {
  const run = start(load(options));
  // Still empty, because the run is deferred until the caller has the handle.
  expect(run.reports).toEqual([]);
  await time.until(() => isOver(run));
  expect(run.reports).toEqual([message, 'closed']);
  expect(server.received).toEqual([]);
});

test.each([
  [true, ['accepted', 'message', 'closed']],
  [false, ['AI_DATA_CONSENT_REQUIRED', 'closed']],
])(
  'the consent is requested again if it was withdrawn on another device; given: %p',
  async (agreesAnew, reports) => {
    // The first consent check passes, so only this refusal reveals the withdrawal. It makes
    // runSession ask again with `force`, and it sends the message a second time only after a yes.
    const refusal = { status: 403, body: { detail: { code: 'AI_DATA_CONSENT_REQUIRED' } } };
    server.answer(refusal, stream([EVENT]));
    const run = start(load({ agreesAnew }));
    await time.until(() => isOver(run));
    expect(run.reports).toEqual(reports);
  },
);

test("an abandoned message still reaches a server that hasn't answered yet", async () => {
  let answer = () => {};
  server.answer((_, response) => {
    answer = () => stream([EVENT], { ends: false })(_, response);
  });
  const run = start();
  await time.until(() => server.received.length);
  // The server has the request but hasn't answered, so abandoning only sets a flag. Once the
  // headers arrive, the acceptance is reported and the run closes without reading the event.
  run.handle.abandon();
  expect(run.reports).toEqual([]);
  answer();
  await time.until(() => isOver(run));
  expect(run.reports).toEqual(['accepted', 'closed']);
});

test('an abandoned message is sent again if the server was busy', async () => {
  let finishResponse = () => {};
  const busy = (_: unknown, response: ServerResponse) => {
    response.writeHead(503).flushHeaders();
    finishResponse = () => response.end('Busy');
  };
  server.answer({ status: 503 }, busy, stream([EVENT], { ends: false }));
  const run = start();
  await time.until(() => server.received.length === 2);
  await time.rest();
  // By now the headers of the second 503 are in, but its body is still open. A 503 isn't a final
  // answer, so abandoning must not close the run here, or the third request, which delivers the
  // message, would not be sent.
  run.handle.abandon();
  finishResponse();
  await time.until(() => isOver(run));
  expect(run.reports).toEqual(['accepted', 'closed']);
});

test('an expired token is renewed, and the message sent again', async () => {
  server.answer({ status: 401 }, { body: { access_token: 'new', refresh_token: 'new' } }, stream([EVENT]));
  const runSession = load();
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  // The token claims to be valid for another hour, so it isn't renewed beforehand. Only the 401
  // shows that it is refused, hence the refresh between the two runs.
  const payload = btoa(JSON.stringify({ exp: Date.now() / 1000 + 3600 }));
  session.setAuth({ id: 'u' }, `head.${payload}.tail`, 'refresh');
  const run = start(runSession);
  await time.until(() => isOver(run));
  expect(run.reports).toEqual(['accepted', 'message', 'closed']);
  expect(server.received.map((call) => call.split(/[? ]/)[1])).toEqual([
    '/session/run',
    '/auth/refresh',
    '/session/run',
  ]);
});

test("an error in an event handler doesn't end the reply", async () => {
  server.answer(stream([EVENT, 'data: {"type":"done"}\n\n']));
  const seen: string[] = [];
  const run = start(load(), {
    onEvent({ type }) {
      seen.push(type);
      if (type === 'message') throw new Error('Not shown');
    },
  });
  // The handler's error is caught and recorded as a fault, and the 'done' event after it still
  // arrives.
  expect(await faultsOf(() => time.until(() => isOver(run)))).toEqual([new Error('Not shown')]);
  expect([seen, run.reports]).toEqual([
    ['message', 'done'],
    ['accepted', 'closed'],
  ]);
});

test('the reply ends when another user signs in', async () => {
  let sendMore = () => {};
  server.answer((_, response) => {
    response.write(EVENT);
    sendMore = () => response.write(EVENT);
  });
  const run = start();
  await time.until(() => run.reports.length, 0);
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  session.setAuth({ id: 'other' }, 'other', '');
  // This event arrives under another user, so it closes the run and isn't passed on. That is why
  // 'message' appears only once in the reports.
  sendMore();
  await time.until(() => isOver(run), 0);
  expect(run.reports).toEqual(['message', 'Session changed', 'closed']);
});
