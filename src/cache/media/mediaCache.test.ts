/*
 * Runs the media cache against a real HTTP server on localhost and the test file system. A test
 * scripts the server through `mishaps`, of which each request takes one, and reads in `asked` what
 * was requested. Both are reset before each test, and a counter in the address gives each test a
 * file of its own. The cache modules are loaded once, so what they hold in memory lasts from test
 * to test.
 */
import { createHash } from 'node:crypto';
import { createServer } from 'node:http';
import { fileBytes, filesOnDisk, resetFileSystem, writeText } from '@test/platform/files/fileSystem';

const MEGABYTE = 1024 * 1024;
const digest = (bytes: Uint8Array) => createHash('sha1').update(bytes).digest('hex');
/**
 * The 7 extra bytes make the last range a short one. The pattern repeats every 251 bytes, which
 * doesn't divide a megabyte, so a piece put in the wrong place changes the digest.
 */
const video = Buffer.alloc(5 * MEGABYTE + 7).map((_, index) => index % 251);

type Ask = { range: string | undefined; ifRange: string | undefined };
/** An error status, a connection that breaks, the whole file instead of a range, or a delay. */
type Mishap = number | 'cut' | 'whole' | Promise<void>;

let asked: Ask[] = [];
/**
 * Null, like an empty list, stands for a normal answer.
 */
let mishaps: (Mishap | null)[] = [];
let content = video;
let etag = '"v1"';

const server = createServer(async (request, response) => {
  const { range, 'if-range': ifRange } = request.headers;
  asked.push({ range, ifRange: String(ifRange ?? '') || undefined });
  const mishap = mishaps.shift();
  // Only a promise delays the answer here; the other kinds of mishap pass straight through.
  await mishap;
  if (typeof mishap === 'number') return response.writeHead(mishap).end('no');
  const [, first, last] = /bytes=(\d+)-(\d+)/.exec(range ?? '') ?? [];
  // As the standard asks, an `If-Range` that doesn't match the current ETag gets the whole file.
  if (!first || mishap === 'whole' || (ifRange && ifRange !== etag)) {
    return response.writeHead(200, { ETag: etag, 'Content-Length': content.length }).end(content);
  }
  // The last range may reach beyond the end: a request for 5242880-6291455 of the video gets
  // 5242880-5242886, which is 7 bytes.
  const [start, end] = [Number(first), Math.min(Number(last), content.length - 1)];
  const piece = content.subarray(start, end + 1);
  response.writeHead(206, {
    ETag: etag,
    'Content-Length': piece.length,
    'Content-Range': `bytes ${start}-${end}/${content.length}`,
  });
  if (mishap !== 'cut') return response.end(piece);
  // The headers have announced the full piece, so the client notices that half of it is missing.
  return response.write(piece.subarray(0, piece.length / 2), () => request.socket.destroy());
});

let cache: typeof import('./mediaCache');
let missing: typeof import('./missingMedia');
let address = '';
let count = 0;

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const given = server.address();
  address = `http://localhost:${typeof given === 'object' ? given?.port : 0}`;
  // Must come before the `require` calls below, because `mediaEntry` picks its primary origin
  // while it loads.
  Reflect.set(globalThis, 'durivSettings', {
    internationalOrigin: address,
    webOrigin: 'https://two.example',
  });
  cache = require('./mediaCache');
  missing = require('./missingMedia');
});
beforeEach(() => {
  [asked, mishaps, content, etag] = [[], [], video, '"v1"'];
  count += 1;
});
afterAll(async () => {
  await cache.clearDeviceMediaCache();
  // `close` alone would wait for the request that one of the tests leaves unanswered.
  server.closeAllConnections();
  server.close();
});

const url = () => `${address}/api/video/${count}`;
const ranges = () => asked.map(({ range }) => range?.replace('bytes=', ''));
const fetchVideo = () => cache.cacheRemoteMedia(url(), 'clip.mp4', { resumable: true });
const expectWhole = (uri: string) => expect(digest(fileBytes(uri))).toBe(digest(content));

test('parallel requests share one download and its progress', async () => {
  const heard: number[][] = [[], []];
  const both = heard.map((list) =>
    cache.cacheRemoteMedia(url(), 'clip.mp4', { onProgress: ({ received }) => list.push(received) }),
  );
  // The file must not count as known while it is still being downloaded.
  expect(cache.resolvedCachedMediaUri(url(), 'clip.mp4')).toBeNull();
  const [uri = '', other] = await Promise.all(both);
  expect(other).toBe(uri);
  expectWhole(uri);
  expect(asked).toHaveLength(1);
  expect(heard.map((list) => list.at(-1))).toEqual([video.length, video.length]);
  // The token isn't part of a file's identity, so a new one leads to the same copy.
  expect(cache.resolvedCachedMediaUri(`${url()}?token=new`, 'clip.mp4')).toBe(uri);
});

test('a download goes on where it broke off, also in another run of the app', async () => {
  // The first range arrives and the second is refused. 403 ends the download without a retry but
  // leaves the first megabyte on disk.
  mishaps = [null, 403];
  await expect(fetchVideo()).rejects.toThrow('media download failed: 403');
  asked = [];
  mishaps = ['cut'];
  expectWhole(await fetchVideo());
  expect(asked[0]).toEqual({ range: expect.stringMatching(/^bytes=1048576-/), ifRange: '"v1"' });
  // The half piece from the broken connection was thrown away, so the retry asks from the same
  // byte again.
  expect(ranges()[1]).toMatch(/^1048576-2097151$/);
  expect(Object.keys(filesOnDisk()).filter((path) => path.endsWith('.tmp'))).toEqual([]);
});

test('a file that changed on the server is fetched from its beginning', async () => {
  mishaps = [null, 403];
  await expect(fetchVideo()).rejects.toThrow();
  // One megabyte of the old video is stored by now. Its ETag goes out as `If-Range`, no longer
  // matches, and the server answers with the whole new file.
  content = video.subarray(0, 2 * MEGABYTE);
  etag = 'W/"v2"';
  expectWhole(await fetchVideo());
});

test('a server without ranges sends the whole file', async () => {
  mishaps = ['whole'];
  expectWhole(await fetchVideo());
  expect(asked).toHaveLength(1);
});

test('what the server no longer has is not asked for in the background', async () => {
  mishaps = [404];
  await expect(fetchVideo()).rejects.toThrow('media download failed: 404');
  const inBackground = cache.cacheRemoteMedia(url(), 'clip.mp4', { background: true });
  await expect(inBackground).rejects.toThrow('media download failed: 404');
  // Still one request: the background call failed from memory. The call below isn't in the
  // background, so it does ask, and its success removes the note.
  expect(asked).toHaveLength(1);
  await fetchVideo();
  expect(missing.mediaGoneStatus(url())).toBe(0);
});

test('a cleared cache ends the downloads under way and takes nothing of them', async () => {
  const neverAnswered = new Promise<void>(() => {});
  mishaps = [neverAnswered];
  const reached = new Promise((resolve) => server.once('request', resolve));
  const late = fetchVideo();
  // Clearing earlier could come before the request was sent, and the test would then not cover a
  // running download.
  await reached;
  await cache.clearDeviceMediaCache();
  await expect(late).rejects.toThrow('media cache was cleared');
  expect(Object.keys(filesOnDisk())).toEqual([]);
  expectWhole(await fetchVideo());
});

test('what was opened in an incognito chat goes with it', async () => {
  // Has to happen before the downloads, since the chat id in the address decides which folder a
  // file goes to.
  require('@/cache/incognitoChats').markIncognitoChat('secret');
  const open = (chat: string) =>
    cache.cacheRemoteMedia(`${address}/api/sandbox/${chat}/files/download?path=a.pdf`, 'a.pdf');
  const [secret, other] = await Promise.all([open('secret'), open('other')]);
  const { clearIncognitoMedia } = require('./mediaFolder');
  await clearIncognitoMedia();
  expect([secret, other].map((uri) => new URL(uri).pathname in filesOnDisk())).toEqual([false, true]);
});

test('a picture just uploaded is copied, and one removed is gone', async () => {
  const source = 'file:///data/app/cache/photo.png';
  await writeText(source, '潮汐表 of the north harbour');
  const uri = await cache.cacheRemoteMedia(url(), 'a.png', { localSource: source });
  // The text has 30 bytes, more than the 12 that are read for 3 characters, so this also covers
  // reading only the start of a file.
  expect(await cache.readCachedRemoteText(url(), 'a.png', 3)).toBe('潮汐表');
  expect(asked).toEqual([]);
  await cache.invalidateCachedMedia(url(), 'a.png');
  expect(await cache.peekStoredMediaUri(url(), 'a.png')).toBeNull();
  expect(uri).toMatch(/\.png$/);
});

test('a file stored under another of our origins is found', async () => {
  resetFileSystem();
  const { legacyEntries, mediaEntry }: typeof import('./mediaEntry') = require('./mediaEntry');
  // Stores the file under the name it would have if another origin were the primary one. The
  // lookup below must return the present name.
  await writeText(legacyEntries(url())[0]?.uri ?? '', 'old');
  expect(await cache.resolveCachedMediaUri(url())).toBe(mediaEntry(url())?.uri);
  expect(await cache.readCachedRemoteText(url(), 'media.bin', 9)).toBe('old');
  expect(cache.cacheRemoteMedia('file:///a')).resolves.toBe('file:///a');
});

// The GBK and UTF-16 bytes aren't valid UTF-8, so replacement characters appear and set off the
// detection. The last case contains a genuine one, which sets it off as well and has to survive
// it.
test.each([
  ['GBK', [0xc4, 0xe3, 0xba, 0xc3], '你好'],
  ['UTF-16', [0xff, 0xfe, 0x60, 0x4f], '你'],
  [
    'what the page itself names',
    [...Buffer.from('<meta charset=big5>'), 0xa7, 0x41],
    '<meta charset=big5>你',
  ],
  ['nothing at all', [], ''],
  ['UTF-8 with the sign for a lost letter', [...Buffer.from('你\ufffd')], '你\ufffd'],
])('a text in %s is read as it was written', async (_, bytes, text) => {
  content = Buffer.from(bytes);
  expect(await cache.readCachedRemoteText(url(), 'a.txt', 100)).toBe(text);
});
