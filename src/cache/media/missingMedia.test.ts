/*
 * Checks how long a missing file is remembered, which addresses share that memory and which server
 * answers count as proof. The pauses run on a fake clock, while the probes talk to a real local
 * server. Each start of the app requires the module again, so that what it knew before can only
 * come from the saved index.
 */
import { createServer } from 'node:http';
import { restartApp } from '@test/restartApp';

const MINUTE_MS = 60_000;
const url = (path: string) => `http://localhost:4810/api${path}`;

function startApp(): typeof import('./missingMedia') {
  restartApp();
  return require('./missingMedia');
}

describe('how long nobody asks again', () => {
  beforeEach(() => jest.useFakeTimers({ now: 1_700_000_000_000 }));
  afterEach(() => jest.useRealTimers());

  test('longer with every 404 in a row, also over a restart', async () => {
    let media = startApp();
    const minutes: number[] = [];
    for (let time = 0; time < 7; time += 1) {
      media.noteMediaStatus(url('/a'), 404);
      let waited = 0;
      // Steps of two minutes match the shortest pause, and a pause is over at the exact moment it
      // ends, so the sums are exact.
      while (media.mediaGoneStatus(url('/a'))) {
        jest.setSystemTime(Date.now() + 2 * MINUTE_MS);
        waited += 2;
      }
      minutes.push(waited);
      // The index is saved a second after a change. Moving the system time alone fires no timers.
      await jest.advanceTimersByTimeAsync(1000);
      media = startApp();
      // The pause is over, hence 0, but this call also loads the stored count. Without it, the
      // next 404 would count as the first again.
      expect(await media.checkMediaGone(url('/a'))).toBe(0);
    }
    // Each pause is four times the one before, up to a day: the sixth would be 2048 minutes and is
    // cut to 1440.
    expect(minutes).toEqual([2, 8, 32, 128, 512, 1440, 1440]);
  });

  test("a clock that was set back doesn't extend the pause", () => {
    const media = startApp();
    media.noteMediaStatus(url('/a'), 410);
    // Now 72 hours seem to be left, more than the longest pause of 24.
    jest.setSystemTime(Date.now() - 48 * 60 * MINUTE_MS);
    expect(media.mediaGoneStatus(url('/a'))).toBe(0);
  });

  test('a day after a 410, and the oldest of very many is forgotten', () => {
    const media = startApp();
    media.noteMediaStatus(url('/a'), 410);
    jest.setSystemTime(Date.now() + 23 * 60 * MINUTE_MS);
    expect(media.mediaGoneStatus(url('/a'))).toBe(410);
    // With these there are 301 entries, one above the limit, so only the oldest, `/a`, is dropped.
    for (let other = 0; other < 300; other += 1) media.noteMediaStatus(url(`/${other}`), 410);
    expect([media.mediaGoneStatus(url('/a')), media.mediaGoneStatus(url('/0'))]).toEqual([0, 410]);
  });
});

// Each row has a name, the address noted as missing, the address asked about and the expected
// status.
test.each([
  ['another size', '/x?id=1&w=5&as=meta', '/x?id=1', 404],
  ['the other origin', '/x?id=2', 'http://localhost:4811/app-api/x?id=2&token=t', 404],
  [
    'a library file and its preview',
    '/knowledge-base/download?file_id=1',
    '/knowledge-base/preview?file_id=1',
    404,
  ],
  ['other media', '/x?id=3', '/x?id=4', 0],
  ['a foreign site with the same path', '/x?id=5', 'https://elsewhere.example/api/x?id=5', 0],
  ['a rendering that could not be made', '/x?id=6&as=slides', '/x?id=6', 0],
])('%s', (_, missing, asked, expected) => {
  const media = startApp();
  media.noteMediaStatus(url(missing), 404);
  expect(media.mediaGoneStatus(asked.startsWith('/') ? url(asked) : asked)).toBe(expected);
});

test.each([
  [404, 'application/json', 404],
  [404, 'text/html', 0],
  [410, 'text/html', 410],
  [500, 'application/json', 0],
])('the server says %d with %s: %d', async (status, type, expected) => {
  const server = createServer((_, response) =>
    response.writeHead(status, { 'Content-Type': type }).end('{}'),
  );
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const address = server.address();
  const media = startApp();
  const found = `http://localhost:${typeof address === 'object' ? address?.port : 0}/x`;
  expect(await media.probeMediaGone(found)).toBe(expected);
  // The probe must also have recorded its finding, so that this check needs no request.
  expect(media.mediaGoneStatus(found)).toBe(expected);
  server.closeAllConnections();
  server.close();
});

test('a request that is never answered ends after a timeout', async () => {
  // Responses are held here unanswered, which keeps the request open.
  const held: (() => void)[] = [];
  const server = createServer((_, response) => held.push(() => response.end()));
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const address = server.address();
  const media = startApp();
  // Network traffic in Node needs these three, so they stay real while the timeout is faked.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  const asked = media.probeMediaGone(`http://localhost:${typeof address === 'object' ? address?.port : 0}/x`);
  // Time may only jump once the request has reached the server.
  while (!held.length) await new Promise(setImmediate);
  jest.advanceTimersByTime(MINUTE_MS);
  jest.useRealTimers();
  expect(await asked).toBe(0);
  server.closeAllConnections();
  server.close();
});
