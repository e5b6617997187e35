/*
 * Drives the upload watchdog with fake time and transfers that never settle, so only the watchdog
 * can end them. `send` records each attempt in `started`, whose callbacks let a test report
 * progress, and `active` tells the watchdog whether the app is on screen. The pause of background
 * uploads is module state, so each test's clock starts later than the last.
 */
import {
  BACKGROUND_PAUSE_MS,
  backgroundUploadsPaused,
  DAEMON_MIN_BYTES,
  type Progress,
  sendWithSessionFallback,
  sessionForChatFile,
  type TransferSession,
} from './uploadWatch';

let active = true;
let started: { session: TransferSession; signal: AbortSignal; onProgress: Progress }[] = [];

function send(session: TransferSession) {
  started = [];
  const outcome = sendWithSessionFallback<string>(
    session,
    (signal, onProgress, used) => {
      started.push({ session: used, signal, onProgress });
      return new Promise(() => {});
    },
    () => active,
  );
  // Catching here keeps the rejection handled while a test is still advancing the timers.
  return outcome.catch((error: Error) => `${error.name}: ${error.message}`);
}

beforeEach(() => {
  active = true;
  // The previous test may have paused background uploads for this long.
  jest.useFakeTimers({ now: Date.now() + BACKGROUND_PAUSE_MS });
});

test('a background transfer that never starts is repeated in the foreground, like all uploads after it', async () => {
  const first = send('background');
  // Ticks come every 5 seconds and the silence must exceed 15, so the tick at 20 seconds gives up,
  // not the one at 15.
  await jest.advanceTimersByTimeAsync(20_000);
  expect(started.map(({ session, signal }) => [session, signal.aborted])).toEqual([
    ['background', true],
    ['foreground', false],
  ]);
  // The repeat has its own 45 second limit, passed at its tick at 50 seconds.
  await jest.advanceTimersByTimeAsync(50_000);
  expect(await first).toBe('UploadGivenUpError: upload never started (foreground)');

  send('background');
  expect(started[0]?.session).toBe('foreground');
  expect(backgroundUploadsPaused(Date.now() + BACKGROUND_PAUSE_MS)).toBe(false);
});

test('an upload without progress is given up', async () => {
  const upload = send('foreground');
  await jest.advanceTimersByTimeAsync(40_000);
  // Restarts the silence at 40 seconds. It is 40 seconds long at the next check and exceeds 45
  // only at the tick 50 seconds after this call.
  started[0]?.onProgress(5, 10);
  await jest.advanceTimersByTimeAsync(40_000);
  expect(started[0]?.signal.aborted).toBe(false);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await upload).toBe('UploadGivenUpError: upload stalled (foreground)');
});

test.each([
  [
    'while the app is not on screen',
    () => {
      active = false;
    },
  ],
  ['once all is sent and the server thinks', () => started[0]?.onProgress(10, 10)],
])('nothing is given up %s', async (_, happens) => {
  send('background');
  happens();
  await jest.advanceTimersByTimeAsync(600_000);
  expect(started.map(({ signal }) => signal.aborted)).toEqual([false]);
});

test('the time in which the device slept doesn’t count', async () => {
  send('foreground');
  // Moves the clock without running ticks. The next tick sees a gap above 15 seconds and restarts
  // the silence.
  jest.setSystemTime(Date.now() + 3_600_000);
  await jest.advanceTimersByTimeAsync(30_000);
  expect(started[0]?.signal.aborted).toBe(false);
});

// The size limit is exclusive, and a video or an original goes in the background whatever its
// size.
test.each([
  [{ size: DAEMON_MIN_BYTES }, 'foreground'],
  [{ size: DAEMON_MIN_BYTES + 1 }, 'background'],
  [{ isVideo: true }, 'background'],
  [{ original: true, size: 5 }, 'background'],
])('a chat file with %o goes in the %s', (file, expected) => {
  expect(sessionForChatFile(file)).toBe(expected);
});
