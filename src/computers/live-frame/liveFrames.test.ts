/*
 * Drives `createLiveFrames` through fake sockets, a mocked fetch and fake timers, so that delays
 * of many seconds can be checked exactly. Messages are put into the newest socket as if the server
 * had sent them; then the status, the shown slot and the words sent back are compared. No view
 * draws the slots here, so `finishLoading` must report a picture as loaded, or it is never shown.
 * `startFrames` fills the shared `frames` and `stop` that the helpers and the cleanup use.
 */
import { newestSocket as socket, sockets } from '@test/fakeSockets';
import { pictures } from '@test/platform/pictures/imageSize';
import type { LiveFrameTarget } from '@/api/addresses/liveFrames';
import { ApiError } from '@/api/request/apiError';
import { fitFrame, frameBadge } from './frameSize';
import { keptFrame } from './keptFrames';
import { createLiveFrames, type LiveFrames, type LiveFramesOptions } from './liveFrames';

const mockFetchFrame = jest.fn<Promise<string>, [LiveFrameTarget]>();
jest.mock('@/api/addresses/liveFrames', () => ({
  ...jest.requireActual('@/api/addresses/liveFrames'),
  // The signal isn't passed on, so an aborted request can still be answered here, and the code has
  // to drop that answer itself.
  fetchLiveFrame: (target: LiveFrameTarget) => mockFetchFrame(target),
}));

const SCREEN: LiveFrameTarget = { kind: 'device', deviceId: 'mac', source: 'screen' };
const CLOUD: LiveFrameTarget = { kind: 'cloud', chat: 'c' };
const POLLED = 'data:image/jpeg;base64,polled';

const passTime = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const sendFrame = (seq: number, fields: object = {}) =>
  socket().say({ type: 'frame', seq, data: `picture${seq}`, width: 8, height: 5, ...fields });

let frames: LiveFrames;
let stop = () => {};

async function startFrames(options: Partial<LiveFramesOptions> = {}) {
  const defaults = { target: SCREEN, frameKey: 'key', keepLast: false, detail: false, resume: false };
  frames = createLiveFrames({ ...defaults, ...options });
  stop = frames.start();
  // Lets the awaited access token resolve, since the socket is opened after it.
  await passTime();
}
const shownPicture = () => {
  const { pictures: slots, shown } = frames.slots.get();
  return slots[shown]?.image.split(',')[1];
};
async function finishLoading(event: 'loaded' | 'failed' = 'loaded') {
  await passTime(20);
  const { pictures: slots, shown } = frames.slots.get();
  const index = shown === 0 ? 1 : 0;
  // The hidden slot is the one that loads. If it is empty, revision -1 matches no picture and the
  // call has no effect.
  frames[event](index, slots[index]?.revision ?? -1);
}

beforeEach(() => {
  jest.useFakeTimers();
  sockets.length = 0;
  mockFetchFrame.mockReset();
  // Polling fails unless a test says otherwise, so pictures come from the socket.
  mockFetchFrame.mockRejectedValue(new Error('No connection'));
  pictures.set(POLLED, { width: 8, height: 5 });
});
afterEach(() => stop());

test('a broken connection is opened again after longer and longer pauses', async () => {
  await startFrames();
  const waits: number[] = [];
  for (let failures = 1; failures <= 6; failures += 1) {
    const before = sockets.length;
    socket().onclose?.();
    expect(frames.status.get()).toBe(failures === 1 ? 'reconnecting' : 'disconnected');
    let waited = 0;
    for (; sockets.length === before; waited += 500) await passTime(500);
    waits.push(waited);
  }
  expect(waits).toEqual([1000, 2000, 4000, 8000, 10_000, 10_000]);

  // A received picture sets the count of failures back, so the next loss reads "reconnecting" and
  // not "disconnected".
  sendFrame(0);
  await finishLoading();
  expect([frames.status.get(), shownPicture()]).toEqual(['live', 'picture0']);
  socket().onclose?.();
  expect(frames.status.get()).toBe('reconnecting');
});

test('every picture of the cloud browser is acknowledged once, even if it is dropped', async () => {
  await startFrames({ target: CLOUD });
  sendFrame(3);
  await passTime(20);
  expect(socket().heard).toEqual([]);
  sendFrame(4);
  sendFrame(5);
  sendFrame(5);
  // The outdated picture is acknowledged at once, the replaced one after the other has loaded.
  expect(socket().heard).toHaveLength(1);
  await finishLoading();
  // Picture 3 and the replaced picture 4 are acknowledged together, which with the repeated 5
  // makes three. Picture 5 then fails to load and adds the fourth.
  expect([shownPicture(), socket().heard.length]).toEqual(['picture3', 3]);
  await finishLoading('failed');
  expect([shownPicture(), socket().heard.length]).toEqual(['picture3', 4]);
  expect(new Set(socket().heard)).toEqual(new Set(['ack']));
});

test('a computer can refer to earlier pictures instead of sending them again', async () => {
  await startFrames();
  sendFrame(0);
  await finishLoading();
  sendFrame(1);
  await finishLoading();
  socket().say({ type: 'same', ref: 0 });
  await finishLoading();
  expect(shownPicture()).toBe('picture0');
  // After the reference to 0, picture 1 is the older of the two held and would be dropped without
  // `replaces`. Naming 0 drops that one instead, so 0 must be sent again while 1 is still there.
  sendFrame(2, { replaces: 0 });
  await finishLoading();
  socket().say({ type: 'same', ref: 0 });
  expect(socket().heard).toEqual(['resend']);
  socket().say({ type: 'same', ref: 1 });
  await finishLoading();
  expect(shownPicture()).toBe('picture1');
});

test('polled pictures replace a broken connection, unless they are too old', async () => {
  mockFetchFrame.mockResolvedValue(POLLED);
  await startFrames();
  await finishLoading();
  socket().onclose?.();
  expect([frames.status.get(), shownPicture()]).toEqual(['live', 'polled']);

  const slow = 'data:image/jpeg;base64,slow';
  pictures.set(slow, { width: 8, height: 5 });
  mockFetchFrame.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(slow), 4000)));
  // The slow request starts about 1000 ms after the first poll and is answered 4000 ms later, so
  // its picture is too old when it loads. The picture shown before has aged past the limit too,
  // which lets the status change.
  await passTime(5000);
  await finishLoading();
  expect([frames.status.get(), shownPicture()]).toEqual(['disconnected', 'polled']);
});

test('a silent connection to the cloud browser is checked by polling, and reopened if it missed a change', async () => {
  await startFrames({ target: CLOUD });
  sendFrame(0);
  await finishLoading();
  const afterPolling = async (picture: string) => {
    pictures.set(picture, { width: 8, height: 5 });
    mockFetchFrame.mockResolvedValue(picture);
    // Longer than the 10 s of silence before a look, but too short for two looks. The first call
    // gives a picture to compare with, the second finds the same one, and the third finds another
    // and costs the connection.
    await passTime(12_000);
    await finishLoading();
    return [shownPicture(), sockets.length];
  };
  expect(await afterPolling('data:,still')).toEqual(['still', 1]);
  expect(await afterPolling('data:,still')).toEqual(['still', 1]);
  expect(await afterPolling('data:,changed')).toEqual(['changed', 2]);

  // Number 0 is accepted again because a new channel starts its own count.
  sendFrame(0);
  await finishLoading();
  mockFetchFrame.mockRejectedValue(new Error('No connection'));
  await passTime(12_000);
  expect(frames.status.get()).not.toBe('live');
});

test('a chat whose cloud computer sleeps shows the last picture until a live one comes', async () => {
  mockFetchFrame.mockImplementation(async (target) => {
    if (target.kind === 'cloud' && target.kept) return POLLED;
    throw new ApiError(404, 'Frame unavailable');
  });
  await startFrames({ target: CLOUD, keepLast: true });
  await finishLoading();
  expect([frames.status.get(), shownPicture()]).toEqual(['waiting', 'polled']);
  const asked = mockFetchFrame.mock.calls.length;
  await passTime(4000);
  // Two polls, 2000 ms apart, instead of one every 250 ms. The kept picture isn't asked for again.
  expect(mockFetchFrame.mock.calls.length - asked).toBe(2);

  sendFrame(0);
  await finishLoading();
  expect([frames.status.get(), shownPicture()]).toEqual(['live', 'picture0']);
  expect(keptFrame('key')?.image).toContain('picture0');
});

test('a computer that has stopped sharing its screen isn’t asked again', async () => {
  await startFrames();
  socket().say({ type: 'meta', stopped: true });
  const asked = mockFetchFrame.mock.calls.length;
  frames.start();
  await passTime(20_000);
  expect([frames.status.get(), sockets.length, mockFetchFrame.mock.calls.length]).toEqual([
    'stopped',
    1,
    asked,
  ]);
});

test.each([
  ['falls silent', async () => passTime(9000)],
  [
    'is too slow for sharp pictures',
    async () => {
      // Just over both limits: 2600 ms and 400,001 characters against 2500 and 400,000. Passing
      // one of them alone wouldn't send "plain".
      await passTime(2600);
      sendFrame(1, { data: 'x'.repeat(400_001) });
      expect(socket().heard).toEqual(['plain']);
      socket().onclose?.();
      await passTime(1000);
    },
  ],
])('a connection that %s gets lighter pictures from then on', async (_, happen) => {
  await startFrames({ detail: true });
  expect(socket().address).toContain('detail=high');
  sendFrame(0);
  await finishLoading();
  await happen();
  // Silence ends the connection after about 6 s and the retry comes 1 s later, so the 9 s of the
  // first case are enough for a second socket.
  expect(sockets).toHaveLength(2);
  expect(socket().address).not.toContain('detail=high');
});

test('an invalid message ends the connection', async () => {
  await startFrames();
  socket().say('<html>');
  expect(frames.status.get()).toBe('reconnecting');
});

test('fitFrame and frameBadge', () => {
  // The width decides: 300 / 1280 = 0.234375 is less than 300 / 800 = 0.375, and 800 times
  // 0.234375 is 187.5.
  expect(fitFrame({ w: 300, h: 300 }, { width: 1280, height: 800 })).toEqual({ w: 300, h: 187.5 });
  expect(fitFrame({ w: 300, h: 0 }, { width: 1280, height: 800 })).toEqual({ w: 0, h: 0 });
  expect([frameBadge('waiting', true), frameBadge('waiting', false)]).toEqual([null, 'waiting']);
});
