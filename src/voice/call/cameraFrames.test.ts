import { setAppPhase } from '@test/platform/system/appState';
import { grabFrames } from './cameraFrames';

let taken: ((jpeg: string | null) => void)[] = [];
let sent: string[] = [];
let frames: ReturnType<typeof grabFrames>;

beforeEach(() => {
  jest.useFakeTimers();
  taken = [];
  sent = [];
  frames = grabFrames(
    () => new Promise((resolve) => taken.push(resolve)),
    (jpeg) => sent.push(jpeg),
  );
});
afterEach(() => {
  frames.stop();
  jest.useRealTimers();
});

async function deliver(jpeg: string | null) {
  taken.at(-1)?.(jpeg);
  await jest.advanceTimersByTimeAsync(0);
}

test('one picture a second, and one more when the user begins to speak', async () => {
  await deliver('first');
  await jest.advanceTimersByTimeAsync(750);
  expect(taken).toHaveLength(1);
  frames.takeSoon();
  expect(taken).toHaveLength(2);
  await deliver(null);
  await jest.advanceTimersByTimeAsync(250);
  await deliver('third');
  expect(sent).toEqual(['first', 'third']);
});

test('a picture that takes too long is dropped, and the next one is taken', async () => {
  await jest.advanceTimersByTimeAsync(3750);
  expect(taken).toHaveLength(1);
  await jest.advanceTimersByTimeAsync(500);
  expect(taken).toHaveLength(2);
  taken[0]?.('late');
  await deliver('new');
  expect(sent).toEqual(['new']);
});

test('after a change of camera, pictures of the old one are dropped', async () => {
  frames.flip();
  await deliver('other side');
  await jest.advanceTimersByTimeAsync(500);
  expect(taken).toHaveLength(1);
  await jest.advanceTimersByTimeAsync(150);
  await deliver('this side');
  expect(sent).toEqual(['this side']);
});

test('takes no pictures in the background', async () => {
  await deliver('here');
  setAppPhase('background');
  await jest.advanceTimersByTimeAsync(3000);
  expect(taken).toHaveLength(1);
  setAppPhase('active');
  await jest.advanceTimersByTimeAsync(250);
  expect(taken).toHaveLength(2);
});
