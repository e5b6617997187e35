import type { ServerResponse } from 'node:http';
import { faultsOf } from '@test/faultsOf';
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';
import type { RunOptions } from './runSession';

const server = recordingServer();
const time = quickTime();

function load({ token = 'token', consents = true, agreesAnew = true } = {}) {
  jest.resetModules();
  const run: typeof import('./runSession') = require('./runSession');
  const held: typeof import('@/api/session/session') = require('@/api/session/session');
  const gates: typeof import('@/api/request/gates/gateRequesters') = require('@/api/request/gates/gateRequesters');
  if (token) held.session.setAuth({ id: 'u' }, token, '');
  gates.installAiDataConsentRequester(async (force) => (force ? agreesAnew : consents));
  return run.runSession;
}

type Run = ReturnType<typeof start>;
function start(runSession = load(), options: Partial<RunOptions> = {}) {
  const told: string[] = [];
  const handle = runSession({
    conversationId: 'c',
    message: 'Hi',
    clientMsgId: 'm-1',
    onAccepted: () => told.push('accepted'),
    onRejected: () => told.push('rejected'),
    onEvent: (event) => told.push(event.type),
    onError: ({ message }) => told.push(message),
    onClose: () => told.push('closed'),
    ...options,
  });
  return { told, handle };
}
const isOver = ({ told }: Run) => told.includes('closed');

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
const silent = () => {};
const broken = (_: unknown, response: ServerResponse) => response.destroy();
const EVENT = 'data: {"type":"message","content":"a"}\n\n';
const LOST = 'The reply may be incomplete — please send again.';

test.each([
  [
    'records cut anywhere, comments, unreadable ones and a last one without its end',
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
    'no word from the server but errors',
    [{ status: 503 }],
    ['Could not reach the server (HTTP 503). Check your connection.', 'closed'],
  ],
  ['nothing at first, then a reply', [silent, broken, stream([EVENT])], ['accepted', 'message', 'closed']],
  [
    'a reply that stands still',
    [stream([EVENT], { ends: false })],
    ['accepted', 'message', `Connection lost (idle timeout). ${LOST}`, 'closed'],
  ],
  [
    'a refusal',
    [stream([], { accepted: '0', ends: false })],
    ['rejected', 'Request rejected (idle timeout)', 'closed'],
  ],
  [
    'an error that another attempt does not mend',
    [{ status: 404, body: { detail: 'No such chat' } }],
    ['Stream failed (HTTP 404): {"detail":"No such chat"}', 'closed'],
  ],
])('%s', async (_, answers, told) => {
  server.answer(...answers);
  const run = start();
  await time.until(() => isOver(run));
  expect(run.told).toEqual(told);
  for (const request of server.received) expect(request).toContain('"client_msg_id":"m-1"');
});

test('a message whose files went up behind another app goes out there, where timers stand still', async () => {
  server.answer(stream([EVENT]));
  const run = start();
  await time.rest();
  expect(run.told).toEqual(['accepted', 'message', 'closed']);
});

test('the pauses between attempts grow', async () => {
  server.answer({ status: 503 });
  start();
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
  ['the user keeps the data to themselves', { consents: false }, 'AI_DATA_CONSENT_REQUIRED'],
])('nothing is sent when %s', async (_, options, message) => {
  const run = start(load(options));
  expect(run.told).toEqual([]);
  await time.until(() => isOver(run));
  expect(run.told).toEqual([message, 'closed']);
  expect(server.received).toEqual([]);
});

test.each([
  [true, ['accepted', 'message', 'closed']],
  [false, ['AI_DATA_CONSENT_REQUIRED', 'closed']],
])('a consent that was withdrawn on another device is asked for anew: %p', async (agreesAnew, told) => {
  const refusal = { status: 403, body: { detail: { code: 'AI_DATA_CONSENT_REQUIRED' } } };
  server.answer(refusal, stream([EVENT]));
  const run = start(load({ agreesAnew }));
  await time.until(() => isOver(run));
  expect(run.told).toEqual(told);
});

test('a message that is left before the server has answered still reaches it', async () => {
  let answer = () => {};
  server.answer((_, response) => {
    answer = () => stream([EVENT], { ends: false })(_, response);
  });
  const run = start();
  await time.until(() => server.received.length);
  run.handle.abandon();
  expect(run.told).toEqual([]);
  answer();
  await time.until(() => isOver(run));
  expect(run.told).toEqual(['accepted', 'closed']);
});

test('a message that is left while the server is too busy still reaches it', async () => {
  let sayMore = () => {};
  const busy = (_: unknown, response: ServerResponse) => {
    response.writeHead(503).flushHeaders();
    sayMore = () => response.end('Busy');
  };
  server.answer({ status: 503 }, busy, stream([EVENT], { ends: false }));
  const run = start();
  await time.until(() => server.received.length === 2);
  await time.rest();
  run.handle.abandon();
  sayMore();
  await time.until(() => isOver(run));
  expect(run.told).toEqual(['accepted', 'closed']);
});

test('a token that the server no longer takes is renewed, and the message sent again', async () => {
  server.answer({ status: 401 }, { body: { access_token: 'new', refresh_token: 'new' } }, stream([EVENT]));
  const runSession = load();
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  const lasting = btoa(JSON.stringify({ exp: Date.now() / 1000 + 3600 }));
  session.setAuth({ id: 'u' }, `head.${lasting}.tail`, 'refresh');
  const run = start(runSession);
  await time.until(() => isOver(run));
  expect(run.told).toEqual(['accepted', 'message', 'closed']);
  expect(server.received.map((call) => call.split(/[? ]/)[1])).toEqual([
    '/session/run',
    '/auth/refresh',
    '/session/run',
  ]);
});

test('an event that a screen fails to take in does not end the reply', async () => {
  server.answer(stream([EVENT, 'data: {"type":"done"}\n\n']));
  const seen: string[] = [];
  const run = start(load(), {
    onEvent({ type }) {
      seen.push(type);
      if (type === 'message') throw new Error('Not shown');
    },
  });
  expect(await faultsOf(() => time.until(() => isOver(run)))).toEqual([new Error('Not shown')]);
  expect([seen, run.told]).toEqual([
    ['message', 'done'],
    ['accepted', 'closed'],
  ]);
});

test('who signs in next sees nothing of the reply', async () => {
  let goOn = () => {};
  server.answer((_, response) => {
    response.write(EVENT);
    goOn = () => response.write(EVENT);
  });
  const run = start();
  await time.until(() => run.told.length, 0);
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  session.setAuth({ id: 'other' }, 'other', '');
  goOn();
  await time.until(() => isOver(run), 0);
  expect(run.told).toEqual(['message', 'Session changed', 'closed']);
});
