import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { invalidateCachedMedia } from '@/cache/media/mediaCache';
import { createEvent } from '@/lib/event';
import { pause } from '@/lib/pause';
import type { VideoPlayer, VideoStatus } from '@/platform/video/videoPlayerTypes';
import { VIDEO_WATCH_MS } from '../viewerLimits';
import { playInOrder } from './playInOrder';
import type { VideoCandidate } from './videoSources';

jest.mock('@/api/request/tokens/tokenLifecycle', () => ({
  ...jest.requireActual('@/api/request/tokens/tokenLifecycle'),
  ensureValidAccessToken: jest.fn(async () => {}),
}));
jest.mock('@/cache/media/mediaCache', () => ({
  cacheRemoteMedia: jest.fn(async () => 'download'),
  invalidateCachedMedia: jest.fn(async () => {}),
}));

const file: VideoCandidate = { uri: 'https://video.test/file', watch: true };
const stream: VideoCandidate = { uri: 'https://video.test/stream' };
const copy: VideoCandidate = { uri: 'copy', cached: { remote: 'file', name: 'a.mp4' } };

/** A player that only does what the test tells it to. `steps` returns what happened since the last call. */
function startPlaying(...sources: VideoCandidate[]) {
  jest.useFakeTimers();
  const statusEvent = createEvent<[VideoStatus]>();
  let log: string[] = [];
  let load = { succeed: () => {}, fail: (_: Error) => {} };
  let [status, position]: [VideoStatus, number] = ['idle', 0];
  const player: VideoPlayer = {
    load(uri) {
      log.push(`load ${uri.split('/').at(-1)}`);
      return new Promise((succeed, fail) => {
        load = { succeed, fail };
      });
    },
    play: () => log.push('play'),
    pause: () => {},
    seek: (to) => log.push(`seek ${to}`),
    position: () => position,
    status: () => status,
    isPlaying: () => false,
    onStatus: statusEvent.subscribe,
    onPlaying: () => () => {},
  };
  const settled = () => jest.advanceTimersByTimeAsync(0);
  playInOrder(player, sources, {
    name: 'a.mp4',
    startAt: 0,
    play: player.play,
    onAllFailed: (at) => log.push(`all failed at ${at}`),
  });
  return {
    async steps() {
      await settled();
      const steps = log;
      log = [];
      return steps.join(', ');
    },
    async loaded(now: VideoStatus) {
      await settled();
      status = now;
      load.succeed();
      await settled();
    },
    async loadFails() {
      await settled();
      load.fail(new Error('Broken'));
      await settled();
    },
    report(now: VideoStatus, at = 0) {
      [status, position] = [now, at];
      statusEvent.emit(now);
    },
    waitTooLong: () => jest.advanceTimersByTimeAsync(VIDEO_WATCH_MS),
  };
}

test('a slow source gives way to the next one, and is tried again after all others', async () => {
  const video = startPlaying(file, stream);
  await video.loaded('loading');
  expect(await video.steps()).toBe('load file, play');
  await video.waitTooLong();
  expect(await video.steps()).toBe('load stream');
  await video.loadFails();
  expect(await video.steps()).toBe('load file');
  await video.waitTooLong();
  expect(await video.steps()).toBe('');
  await video.loadFails();
  expect(await video.steps()).toBe('all failed at 0');
});

test('the next source continues where the last one stopped, also after one that never played', async () => {
  const video = startPlaying(copy, file, stream);
  await video.loaded('ready');
  video.report('failed', 37);
  expect(await video.steps()).toBe('load copy, play, load file');
  expect(invalidateCachedMedia).toHaveBeenCalledWith('file', 'a.mp4');
  video.report('idle', 0);
  await video.loadFails();
  await video.loaded('loading');
  video.report('ready');
  video.report('ready', 60);
  expect(await video.steps()).toBe('load stream, play, seek 37');
});

test('a watched source may buffer while it plays, but not for long', async () => {
  const video = startPlaying(file, stream);
  await video.loaded('ready');
  video.report('loading', 12);
  video.report('ready', 12);
  await video.waitTooLong();
  expect(await video.steps()).toBe('load file, play');
  video.report('loading', 20);
  await video.waitTooLong();
  await video.loaded('ready');
  expect(await video.steps()).toBe('load stream, seek 20, play');
});

test('a status from before the new source has loaded changes nothing', async () => {
  const video = startPlaying(file, stream);
  await video.loadFails();
  video.report('failed');
  expect(await video.steps()).toBe('load file, load stream');
});

test('a source that was downloaded first may load for long, and its copy is deleted if it is damaged', async () => {
  const video = startPlaying({ ...file, download: true }, stream);
  expect(await video.steps()).toBe('load download');
  await video.waitTooLong();
  await video.loaded('loading');
  video.report('failed');
  expect(await video.steps()).toBe('play, load stream');
  expect(invalidateCachedMedia).toHaveBeenLastCalledWith(file.uri, 'a.mp4');
});

test.each([
  ['soon', VIDEO_WATCH_MS - 1, 'load file'],
  ['not in time', 3 * VIDEO_WATCH_MS, 'load copy'],
])('after a long pause, the access token is refreshed %s', async (_, refreshMs, expected) => {
  jest.mocked(ensureValidAccessToken).mockImplementationOnce(() => pause(refreshMs));
  const video = startPlaying(file, copy);
  await jest.advanceTimersByTimeAsync(2 * VIDEO_WATCH_MS - 2);
  expect(await video.steps()).toBe(expected);
});
