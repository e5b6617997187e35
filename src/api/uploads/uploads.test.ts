/*
 * Runs whole uploads against a local HTTP server. For each upload the server counts the bytes and
 * sends the next entry of `answers`, or echoes the authorization header if none is left; token
 * refreshes are answered separately. Tests steer it through shared variables, which the hook
 * before each test resets along with the sign-in and the file.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { writeText } from '@test/platform/files/fileSystem';

const FILE = 'file:///data/app/files/clip.mov';
const MEGABYTE = 1024 * 1024;

type Answer = (response: ServerResponse, body: string) => void;
const json =
  (status: number, body: unknown): Answer =>
  (response) => {
    response.writeHead(status).end(JSON.stringify(body));
  };

let bytes = 0;
/**
 * Replaced with each upload request, so await it only after the request has reached the server.
 */
let closed: Promise<void>;
let reads = true;
let answers: Answer[] = [];
const server = createServer(async (request: IncomingMessage, response) => {
  if (request.url === '/api/auth/refresh') {
    response.end(JSON.stringify({ access_token: 'new', refresh_token: 'new' }));
    return;
  }
  bytes = 0;
  closed = new Promise((resolve) => response.on('close', resolve));
  // Leaves the request unread and unanswered, so a large upload stops moving once the buffers are
  // full.
  if (!reads) return;
  let start = '';
  try {
    for await (const piece of request) {
      // Only the first piece is kept as text, which avoids holding large files in memory.
      if (!bytes) start = String(piece);
      bytes += piece.length;
    }
  } catch {
    // Reading fails when the client cuts the connection. Nobody is left to answer, and `bytes`
    // keeps what had arrived.
    return;
  }
  const answer = answers.shift() ?? json(200, { token: request.headers.authorization });
  answer(response, start);
});

/**
 * A type import loads nothing, so the module itself can wait until the server's port is known.
 */
type Uploads = typeof import('./uploadLocalFile');
let uploads: Uploads;
let gates: typeof import('@/api/request/gates/gateRequesters');
const file = { uri: FILE, name: 'clip.mov', mime: 'video/quicktime' };
const send = (options: Partial<Parameters<Uploads['uploadLocalFile']>[2]> = {}) =>
  uploads.uploadLocalFile('/files', file, { fieldName: 'files', ...options });

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const address = server.address();
  const port = typeof address === 'object' ? address?.port : 0;
  // Set before the modules are required, so they find the address even if they read it while
  // loading.
  Reflect.set(globalThis, 'durivSettings', { internationalOrigin: `http://localhost:${port}` });
  uploads = require('./uploadLocalFile');
  gates = require('@/api/request/gates/gateRequesters');
});
beforeEach(async () => {
  reads = true;
  answers = [];
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  // `expiryOf` reads only the second part of a token. The distant expiry keeps
  // `accessExpiringSoon` false.
  const never = `x.${btoa(JSON.stringify({ exp: 9_999_999_999 }))}`;
  await session.setAuth({ id: 'me' }, never, 'refresh');
  await writeText(FILE, 'small');
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

test('a large file goes out piece by piece, with progress', async () => {
  await writeText(FILE, 'x'.repeat(20 * MEGABYTE));
  const percents: number[] = [];
  await send({ onPercent: (percent) => percents.push(percent) });
  // The form adds its boundaries and part headers to the file's own bytes.
  expect(bytes).toBeGreaterThan(20 * MEGABYTE);
  // Each whole percent from 0 to 100 was reported at least once.
  expect(new Set(percents).size).toBe(101);
  expect(percents.at(-1)).toBe(100);
});

test('cancelling an upload closes its connection at once', async () => {
  await writeText(FILE, 'x'.repeat(50 * MEGABYTE));
  const source = new AbortController();
  const upload = send({ signal: source.signal, onPercent: (percent) => percent > 10 && source.abort() });
  await expect(upload).rejects.toMatchObject({ status: 0, message: 'Request cancelled' });
  // The client's promise rejects on its own side first, so the byte count is read only after the
  // server has seen the close.
  await closed;
  expect(bytes).toBeLessThan(50 * MEGABYTE);
});

test('an upload ends after `timeoutMs`', async () => {
  reads = false;
  await expect(send({ timeoutMs: 50 })).rejects.toMatchObject({ status: 0, message: 'Request timed out' });
  await closed;
});

test('an upload on a dead connection fails', async () => {
  // Fakes the clock and `setInterval`, on which the watchdog runs, but leaves the timers that real
  // network traffic may need.
  jest.useFakeTimers({
    doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'setTimeout', 'clearTimeout'],
  });
  reads = false;
  await writeText(FILE, 'x'.repeat(20 * MEGABYTE));
  let begin = () => {};
  const begun = new Promise<void>((resolve) => {
    begin = resolve;
  });
  const upload = send({ onPercent: begin });
  // Attached before time moves, so the rejection finds a handler.
  const failure = expect(upload).rejects.toMatchObject({
    message: 'Network error: upload stalled (foreground)',
  });
  await begun;
  // Runs synchronously, so no real progress can come in between. The tick at 50 seconds is the
  // first above the 45 second limit.
  jest.advanceTimersByTime(60_000);
  await failure;
  jest.useRealTimers();
});

test('repeats the upload once after a new token, a verified phone and a consent', async () => {
  const refusal = (code: string) => json(403, { detail: { code } });
  // The 401 replaces the token, the next two refusals ask the user, and the last one reaches the
  // caller. Each cause allows one repeat, which makes four attempts.
  answers = [
    json(401, {}),
    refusal('PHONE_VERIFICATION_REQUIRED'),
    refusal('AI_DATA_CONSENT_REQUIRED'),
    json(403, { detail: 'enough' }),
  ];
  const asked: string[] = [];
  // `push` returns the new length, so this records the question and answers true, as if the user
  // had agreed.
  const request = (what: string) => async () => asked.push(what) > 0;
  const leave = [
    gates.installPhoneAsker({ owed: () => true, request: request('phone') }),
    gates.installAiDataConsentRequester(request('consent')),
  ];
  await expect(send()).rejects.toMatchObject({ status: 403, message: 'enough' });
  expect(asked).toEqual(['phone', 'consent']);
  expect(answers).toEqual([]);
  for (const one of leave) one();
  // The replaced token stays in the session and serves later uploads too.
  expect(await send()).toEqual({ token: 'Bearer new' });
});

test('every attempt sends the whole form again', async () => {
  const sent: string[] = [];
  const keep =
    (status: number): Answer =>
    (response, body) => {
      // Boundaries may differ between two forms, so they are cut out before the bodies are
      // compared.
      sent.push(body.replace(/-{4,}\S+/g, ''));
      response.writeHead(status).end('{}');
    };
  answers = [keep(401), keep(200)];
  await send({ fields: { source: 'export' } });
  // Proves that a body was captured; two empty ones would also be equal.
  expect(sent[0]).toContain('export');
  expect(sent[1]).toBe(sent[0]);
});

test('an upload fails if its account was signed out meanwhile', async () => {
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  answers = [
    (response) => {
      // Needs no await: `setAuth` changes the account in memory before its first storage write.
      // The owner check after the transfer then fails despite the status 200.
      session.setAuth({ id: 'other' }, 'a', 'r');
      response.end('{}');
    },
  ];
  await expect(send({ ownerId: 'me' })).rejects.toMatchObject({ status: 401, message: 'Session changed' });
});

test.each([
  [{ detail: { message: 'Too large', code: 'SIZE' } }, 'Too large', 'Too large', 'SIZE'],
  [{ detail: [1] }, 'Upload failed (413)', 'Upload failed (413)', null],
  ['<html>', '<html>', 'Upload failed (413)', null],
])('a refusal with %j says %s', async (body, message, ofCalls, code) => {
  const { parseUploadWithErrorCode }: typeof import('./uploadAnswers') = require('./uploadAnswers');
  const refuse: Answer = (response) => {
    response.writeHead(413).end(typeof body === 'string' ? body : JSON.stringify(body));
  };
  // One answer per call is enough, since a 413 is not repeated.
  answers = [refuse, refuse];
  // The default parser passes no body to the error, so `code` stays null. The other one passes it,
  // and refuses to use a page that isn't JSON as the message.
  await expect(send()).rejects.toMatchObject({ status: 413, message, code: null });
  await expect(send({ parse: parseUploadWithErrorCode })).rejects.toMatchObject({ message: ofCalls, code });
});
