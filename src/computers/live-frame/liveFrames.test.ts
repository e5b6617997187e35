import { newestSocket as line, sockets } from '@test/fakeSockets';
import { pictures } from '@test/platform/pictures/imageSize';
import type { LiveFrameTarget } from '@/api/addresses/liveFrames';
import { ApiError } from '@/api/request/apiError';
import { fitFrame, frameBadge } from './frameSize';
import { keptFrame } from './keptFrames';
import { createLiveFrames, type LiveFrames, type LiveFramesOptions } from './liveFrames';

const mockFetchFrame = jest.fn<Promise<string>, [LiveFrameTarget]>();
jest.mock('@/api/addresses/liveFrames', () => ({
  ...jest.requireActual('@/api/addresses/liveFrames'),
  fetchLiveFrame: (target: LiveFrameTarget) => mockFetchFrame(target),
}));

const SCREEN: LiveFrameTarget = { kind: 'device', deviceId: 'mac', source: 'screen' };
const CLOUD: LiveFrameTarget = { kind: 'cloud', chat: 'c' };
const POLLED = 'data:image/jpeg;base64,polled';

const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const frame = (seq: number, more: object = {}) =>
  line().say({ type: 'frame', seq, data: `picture${seq}`, width: 8, height: 5, ...more });

let frames: LiveFrames;
let stop = () => {};

async function watch(options: Partial<LiveFramesOptions> = {}) {
  const defaults = { target: SCREEN, frameKey: 'key', keepLast: false, detail: false, resume: false };
  frames = createLiveFrames({ ...defaults, ...options });
  stop = frames.start();
  await pass();
}
const seen = () => {
  const { pictures: sides, shown } = frames.slots.get();
  return sides[shown]?.image.split(',')[1];
};
async function load(event: 'loaded' | 'failed' = 'loaded') {
  await pass(20);
  const { pictures: sides, shown } = frames.slots.get();
  const side = shown === 0 ? 1 : 0;
  frames[event](side, sides[side]?.revision ?? -1);
}

beforeEach(() => {
  jest.useFakeTimers();
  sockets.length = 0;
  mockFetchFrame.mockReset();
  mockFetchFrame.mockRejectedValue(new Error('No connection'));
  pictures.set(POLLED, { width: 8, height: 5 });
});
afterEach(() => stop());

test('a broken line is tried again later and later, until a picture comes', async () => {
  await watch();
  const waits: number[] = [];
  for (let failures = 1; failures <= 6; failures += 1) {
    const before = sockets.length;
    line().onclose?.();
    expect(frames.status.get()).toBe(failures === 1 ? 'reconnecting' : 'disconnected');
    let waited = 0;
    for (; sockets.length === before; waited += 500) await pass(500);
    waits.push(waited);
  }
  expect(waits).toEqual([1000, 2000, 4000, 8000, 10_000, 10_000]);

  frame(0);
  await load();
  expect([frames.status.get(), seen()]).toEqual(['live', 'picture0']);
  line().onclose?.();
  expect(frames.status.get()).toBe('reconnecting');
});

test('every picture of the cloud is acknowledged once, whatever becomes of it', async () => {
  await watch({ target: CLOUD });
  frame(3);
  await pass(20);
  expect(line().heard).toEqual([]);
  frame(4);
  frame(5);
  frame(5);
  // The outdated picture is acknowledged at once, the replaced one after the other has loaded.
  expect(line().heard).toHaveLength(1);
  await load();
  expect([seen(), line().heard.length]).toEqual(['picture3', 3]);
  await load('failed');
  expect([seen(), line().heard.length]).toEqual(['picture3', 4]);
  expect(new Set(line().heard)).toEqual(new Set(['ack']));
});

test('a computer names the pictures that it shows again', async () => {
  await watch();
  frame(0);
  await load();
  frame(1);
  await load();
  line().say({ type: 'same', ref: 0 });
  await load();
  expect(seen()).toBe('picture0');
  frame(2, { replaces: 0 });
  await load();
  line().say({ type: 'same', ref: 0 });
  expect(line().heard).toEqual(['resend']);
  line().say({ type: 'same', ref: 1 });
  await load();
  expect(seen()).toBe('picture1');
});

test('single pictures make up for the line, unless they are too old', async () => {
  mockFetchFrame.mockResolvedValue(POLLED);
  await watch();
  await load();
  line().onclose?.();
  expect([frames.status.get(), seen()]).toEqual(['live', 'polled']);

  const slow = 'data:image/jpeg;base64,slow';
  pictures.set(slow, { width: 8, height: 5 });
  mockFetchFrame.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(slow), 4000)));
  await pass(5000);
  await load();
  expect([frames.status.get(), seen()]).toEqual(['disconnected', 'polled']);
});

test('a silent line to the cloud is looked into, and opened anew once it has missed something', async () => {
  await watch({ target: CLOUD });
  frame(0);
  await load();
  const looksLike = async (picture: string) => {
    pictures.set(picture, { width: 8, height: 5 });
    mockFetchFrame.mockResolvedValue(picture);
    await pass(12_000);
    await load();
    return [seen(), sockets.length];
  };
  expect(await looksLike('data:,still')).toEqual(['still', 1]);
  expect(await looksLike('data:,still')).toEqual(['still', 1]);
  expect(await looksLike('data:,changed')).toEqual(['changed', 2]);

  frame(0);
  await load();
  mockFetchFrame.mockRejectedValue(new Error('No connection'));
  await pass(12_000);
  expect(frames.status.get()).not.toBe('live');
});

test('a chat whose cloud computer sleeps shows the last picture until a live one comes', async () => {
  mockFetchFrame.mockImplementation(async (target) => {
    if (target.kind === 'cloud' && target.kept) return POLLED;
    throw new ApiError(404, 'Frame unavailable');
  });
  await watch({ target: CLOUD, keepLast: true });
  await load();
  expect([frames.status.get(), seen()]).toEqual(['waiting', 'polled']);
  const asked = mockFetchFrame.mock.calls.length;
  await pass(4000);
  expect(mockFetchFrame.mock.calls.length - asked).toBe(2);

  frame(0);
  await load();
  expect([frames.status.get(), seen()]).toEqual(['live', 'picture0']);
  expect(keptFrame('key')?.image).toContain('picture0');
});

test('a computer that shares its screen no more is asked no more', async () => {
  await watch();
  line().say({ type: 'meta', stopped: true });
  const asked = mockFetchFrame.mock.calls.length;
  frames.start();
  await pass(20_000);
  expect([frames.status.get(), sockets.length, mockFetchFrame.mock.calls.length]).toEqual([
    'stopped',
    1,
    asked,
  ]);
});

test.each([
  ['falls silent', async () => pass(9000)],
  [
    'brings sharp pictures too slowly',
    async () => {
      await pass(2600);
      frame(1, { data: 'x'.repeat(400_001) });
      expect(line().heard).toEqual(['plain']);
      line().onclose?.();
      await pass(1000);
    },
  ],
])('a line that %s gets lighter pictures from then on', async (_, happen) => {
  await watch({ detail: true });
  expect(line().address).toContain('detail=high');
  frame(0);
  await load();
  await happen();
  expect(sockets).toHaveLength(2);
  expect(line().address).not.toContain('detail=high');
});

test('a text that is no message ends the line', async () => {
  await watch();
  line().say('<html>');
  expect(frames.status.get()).toBe('reconnecting');
});

test('the size of a picture', () => {
  expect(fitFrame({ w: 300, h: 300 }, { width: 1280, height: 800 })).toEqual({ w: 300, h: 187.5 });
  expect(fitFrame({ w: 300, h: 0 }, { width: 1280, height: 800 })).toEqual({ w: 0, h: 0 });
  expect([frameBadge('waiting', true), frameBadge('waiting', false)]).toEqual([null, 'waiting']);
});
