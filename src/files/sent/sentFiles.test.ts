/*
 * Checks how sent files are described and which videos can have a poster, then what is learned
 * about a video from its server. The first part compares plain results. The second runs a real
 * HTTP server on this machine that answers by file name and counts the requests, because their
 * number is part of what is tested.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { forgetMissingMedia } from '@/cache/media/missingMedia';
import { config } from '@/config';
import { knownVideoFacts, videoFacts } from '@/files/video/videoFacts';
import { fileBadgeColor, sentFileSubtitle, sentVideoPosterSource } from './sentFiles';

test.each([
  ['PDF', '#EF4444'],
  ['txt', '#64748B'],
  ['docx', '#3B82F6'],
  ['strange', '#94A3B8'],
])('the badge of %s is %s', (ext, color) => expect(fileBadgeColor(ext)).toBe(color));

test.each([
  ['docx', 2048, 'DOCX · 2 KB'],
  ['', 0, ''],
])('%p with %p bytes reads "%s"', (ext, size, text) => expect(sentFileSubtitle(ext, size)).toBe(text));

const onMainland = `${config.mainlandOrigin}/app-api/sandbox/c1/files/download?path=a`;
const download = `${config.internationalOrigin}/api/sandbox/c1/files/download?path=a.mp4`;
// An address is refused for another host, for an as= parameter that is already there, for an extra
// path segment and for a local file.
test.each([
  [download, download],
  [onMainland, onMainland],
  ['https://else.example/api/sandbox/c1/files/download?path=a.mp4', ''],
  [`${download}&as=image-thumb-v1`, ''],
  [`${config.internationalOrigin}/api/sandbox/c1/x/files/download?path=a.mp4`, ''],
  ['file:///a.mp4', ''],
])('a poster for %s: "%s"', (address, source) => expect(sentVideoPosterSource(address)).toBe(source));

describe('what the server says of a video', () => {
  let server: Server;
  let asked = 0;
  const answers: Record<string, [number, unknown]> = {
    'walk.mp4': [200, { width: 640, height: 360, duration: 12.5 }],
    'gone.mp4': [410, {}],
    'busy.mp4': [503, {}],
  };
  // The port is known only once the server listens, so call this inside a test.
  const source = (name: string, token: string) => {
    const { port } = server.address() as AddressInfo;
    return `http://127.0.0.1:${port}/api/sandbox/c1/files/download?path=${name}&token=${token}`;
  };

  beforeAll((done) => {
    server = createServer((request, response) => {
      asked += 1;
      const name = /path=([^&]*)/.exec(request.url ?? '')?.[1] ?? '';
      const [status, body] = answers[name] ?? [404, {}];
      response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body));
    }).listen(0, '127.0.0.1', done);
  });
  afterAll((done) => {
    forgetMissingMedia();
    // close waits for open connections, so they are cut first.
    server.closeAllConnections();
    server.close(done);
  });
  beforeEach(() => {
    asked = 0;
  });

  test('is asked for once, under whatever token', async () => {
    const both = await Promise.all([
      videoFacts(source('walk.mp4', '1')),
      videoFacts(source('walk.mp4', '2')),
    ]);
    expect(both.map(({ meta }) => meta?.duration)).toEqual([12.5, 12.5]);
    // Read without waiting, under a third token that no request has used.
    expect(knownVideoFacts(source('walk.mp4', '3'))?.meta?.width).toBe(640);
    expect(asked).toBe(1);
  });

  test.each([
    ['gone.mp4', true, 1],
    ['busy.mp4', false, 2],
  ])('%s: gone is remembered, trouble is not', async (name, gone, calls) => {
    for (const _ of ['first', 'again']) {
      // A rejection counts as not gone, so either way of reporting trouble passes.
      const isGone = await videoFacts(source(name, '1')).then(
        (facts) => facts.gone,
        () => false,
      );
      expect(isGone).toBe(gone);
    }
    // Two calls take one request for the 410 answer, but one each for the 503 answer.
    expect(asked).toBe(calls);
  });
});
