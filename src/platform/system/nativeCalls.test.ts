/*
 * Runs both helpers on fake timers, so minutes pass at once.
 */
import { freeAfterNative, withTimeout } from './nativeCalls';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a worker is free when its native call returns, and only a few hanging calls are given up', async () => {
  // With `max` at 1, a second hanging call can't be given up while the first still hangs.
  const pool = { leaked: 0, max: 1 };
  const freed: string[] = [];
  const ends: Record<string, () => void> = {};
  for (const name of ['first', 'second']) {
    const call = new Promise<void>((resolve) => {
      ends[name] = resolve;
    });
    freeAfterNative(call, () => freed.push(name), pool, 60_000);
  }
  // After 60 s the first call is given up and `leaked` is 1. The second finds the limit reached at
  // 60 s and at 120 s, and starts its timer again.
  await jest.advanceTimersByTimeAsync(120_000);
  expect(freed).toEqual(['first']);
  // This return lowers `leaked` to 0, so the second call is given up at 180 s.
  ends.first?.();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(freed).toEqual(['first', 'second']);
  ends.second?.();
  await jest.advanceTimersByTimeAsync(0);
  expect([pool.leaked, freed.length]).toEqual([0, 2]);
});

test('a timeout rejects after its time', async () => {
  // The expectation is attached before the time advances, or the rejection would come without a
  // handler.
  const late = expect(withTimeout(new Promise(() => {}), 1000)).rejects.toThrow('timeout');
  await jest.advanceTimersByTimeAsync(1000);
  await late;
  expect(await withTimeout(Promise.resolve(1), 1000)).toBe(1);
});
