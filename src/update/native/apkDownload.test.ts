/*
 * Runs the download, restore, install and cleanup code against a recording HTTP server and a test
 * file system. The download state and the current abort controller live in module scope, so the
 * modules are loaded afresh before each test. Tests that span several app runs call `restartApp`
 * and load the modules again, which leaves only stored data to carry over. Most checks look at the
 * final state together with the builds left on disk.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';
import { restartApp } from '@test/restartApp';

const server = recordingServer();
const time = quickTime();
const MEGABYTE = 1_048_576;

/**
 * The announced and the sent length are equal, so such an answer can fail only by its status or by
 * being smaller than the minimum build size.
 */
const file =
  (bytes: number, status = 200) =>
  (_: unknown, response: ServerResponse) => {
    response.writeHead(status, { 'Content-Length': bytes });
    response.end(Buffer.alloc(bytes));
  };

/**
 * Uses `require` because a static import would keep the instances from before `jest.resetModules`.
 * Loading everything together makes the tests read the same state that the download code changes.
 */
function loadModules() {
  return {
    ...(require('./apkDownload') as typeof import('./apkDownload')),
    ...(require('./apkAddress') as typeof import('./apkAddress')),
    ...(require('../calm/holds') as typeof import('../calm/holds')),
    ...(require('@test/platform/system/apkInstaller') as typeof import('@test/platform/system/apkInstaller')),
    ...(require('@test/platform/files/fileSystem') as typeof import('@test/platform/files/fileSystem')),
    config: (require('@/config') as typeof import('@/config')).config,
  };
}
let app: ReturnType<typeof loadModules>;
beforeEach(() => {
  jest.resetModules();
  app = loadModules();
});
/**
 * A function, since `app` has no value until `beforeEach` has run.
 */
const address = () => `${app.config.internationalOrigin}/downloads/duriv-android.apk`;
const storedBuilds = () => Object.keys(app.filesOnDisk()).filter((path) => path.endsWith('.apk'));

test('a complete build stays ready, also in later runs, until it is installed', async () => {
  server.answer(file(2 * MEGABYTE));
  // The first call sets the phase to "downloading" before its first await, so the second returns
  // early and the server sees a single request.
  const twice = [app.downloadApk(address(), 121), app.downloadApk(address(), 121)];
  expect(app.updateHeld()).toBe(true);
  await Promise.all(twice);
  expect(app.apkState()).toEqual({ phase: 'ready', progress: 1, code: 121 });
  expect(app.updateHeld()).toBe(false);
  expect(server.received).toHaveLength(1);

  restartApp();
  app = loadModules();
  // The stored record names build 121, so asking for 120 changes nothing. The phase has to stay
  // "idle" here, or the next cleanup would return without doing its work.
  await app.restoreApk(120);
  expect(app.apkState().phase).toBe('idle');
  await app.clearInstalledApk(120);
  await app.restoreApk(121);
  expect(app.apkState().phase).toBe('ready');
  expect(await app.installApk(121)).toBe('opened');

  restartApp();
  app = loadModules();
  // Build 121 isn't newer than the installed 121, so its file goes. With 120 installed, the same
  // call kept it.
  await app.clearInstalledApk(121);
  expect(storedBuilds()).toEqual([]);
});

test.each([
  ['a missing file', file(2 * MEGABYTE, 404)],
  ['a short file', file(500_000)],
])('%s is deleted and reported as failed', async (_, answer) => {
  // The 500,000 bytes match their own Content-Length, so that case ends at the minimum size and
  // not at the comparison with the header.
  server.answer(answer);
  await app.downloadApk(address(), 121);
  expect(app.apkState()).toEqual({ phase: 'failed', progress: 0, code: 121 });
  expect(storedBuilds()).toEqual([]);
});

test('a build that Android has deleted can be downloaded again', async () => {
  server.answer(file(2 * MEGABYTE));
  await app.downloadApk(address(), 121);
  // The state still says "ready" after this. `installApk` has to notice the loss by looking for
  // the file.
  await app.removeFile(`${app.cacheFolder}app-update/`);
  expect(await app.installApk(121)).toBe('gone');
  expect(app.installer.opened).toEqual([]);
  expect(app.apkState().phase).toBe('failed');
});

test('an interrupted download continues where it stopped, also in later runs', async () => {
  const ranges: unknown[] = [];
  const half = (request: IncomingMessage, response: ServerResponse) => {
    ranges.push(request.headers.range);
    // Announces 2,097,152 bytes but sends 524,288 before the socket is destroyed, so the client
    // sees a broken transfer and not a short file.
    response.writeHead(ranges.length > 1 ? 206 : 200, { 'Content-Length': 2 * MEGABYTE });
    response.write(Buffer.alloc(MEGABYTE / 2), () => setImmediate(() => request.socket.destroy()));
  };
  const gone = (request: IncomingMessage) => void request.socket.destroy();
  server.answer(half, half, gone);
  void app.downloadApk(address(), 121);
  await time.until(() => app.apkState().phase === 'failed');
  expect(ranges).toEqual([undefined, `bytes=${MEGABYTE / 2}-`]);

  restartApp();
  app = loadModules();
  // Cleanup at the next start must spare what belongs to build 121, because 121 is newer than the
  // installed 120.
  await app.clearInstalledApk(120);
  // Two broken answers have delivered 2 × 524,288 = 1,048,576 bytes, so one more megabyte
  // completes the file.
  server.answer(file(MEGABYTE, 206));
  await app.downloadApk(address(), 121);
  expect(app.apkState().phase).toBe('ready');
  expect(app.filesOnDisk()[storedBuilds()[0] ?? '']).toHaveLength(2 * MEGABYTE);
});

test('downloading another build cancels the running download', async () => {
  let begun = () => {};
  const isBegun = new Promise<void>((resolve) => {
    begun = resolve;
  });
  server.answer(
    (_, response) => {
      response.writeHead(200, { 'Content-Length': 2 * MEGABYTE });
      response.write(Buffer.alloc(MEGABYTE));
      begun();
    },
    file(2 * MEGABYTE),
  );
  const first = app.downloadApk(address(), 121);
  // The second download must start while the first is in the middle of its transfer, otherwise
  // nothing would be cancelled.
  await isBegun;
  await app.downloadApk(address(), 122);
  // The cancelled call resolves too, because `downloadApk` catches its errors, and it leaves the
  // state of build 122 alone.
  await first;
  expect(app.apkState()).toEqual({ phase: 'ready', progress: 1, code: 122 });
  expect(storedBuilds()).toEqual([expect.stringMatching('duriv-122.apk')]);
});

test('users of the mainland site get the published build from there; other addresses stay as they are', () => {
  // Loaded inside the test so that `setApiBaseUrl` changes the module instance created since the
  // last reset.
  const { apiBaseUrl, CN_APP_ORIGIN, setApiBaseUrl }: typeof import('@/api/origins/apiOrigins') =
    require('@/api/origins/apiOrigins');
  const published = `${app.config.webOrigin}/downloads/duriv-android.apk`;
  const other = 'https://elsewhere.example/downloads/duriv-android.apk';
  expect([published, other].map(app.apkUrl)).toEqual([published, other]);
  const before = apiBaseUrl();
  setApiBaseUrl(CN_APP_ORIGIN);
  expect([published, other].map(app.apkUrl)).toEqual([`${CN_APP_ORIGIN}/downloads/duriv-android.apk`, other]);
  setApiBaseUrl(before);
});

// 1.5 × 1,048,576 = 1,572,864 bytes are rounded up to "2 MB", while 999,999 bytes give no label.
test.each([
  [999_999, ''],
  [1.5 * MEGABYTE, '2 MB'],
])('a build of %i bytes has the size "%s"', async (bytes, label) => {
  server.answer(file(bytes));
  expect(await app.apkSize(address())).toBe(label);
});
