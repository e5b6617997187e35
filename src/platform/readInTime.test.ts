/*
 * Checks with fake timers that a storage read can't hang: it must reject within ten seconds.
 */
import { readInTime } from './readInTime';
import type { TextStorage } from './textStorage';

const reading = (getItem: () => Promise<string | null>) =>
  readInTime<TextStorage>({ getItem, setItem: async () => {}, removeItem: async () => {} }).getItem('key');

test('a read that is never answered fails in the end; an answer comes through', async () => {
  jest.useFakeTimers();
  // Expected before the clock moves, so the rejection already has a handler when it comes.
  const silent = expect(reading(() => new Promise(() => {}))).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(10_000);
  await silent;
  expect(await reading(async () => 'value')).toBe('value');
  // An answered read must clear its timer, too.
  expect(jest.getTimerCount()).toBe(0);
});
