/*
 * Checks that a read that never answers fails within ten seconds, both through readInTime directly
 * and through secureStorage, which is built on it.
 */
import { readInTime } from './readInTime';
import { secureStorage } from './secureStorage';
import type { TextStorage } from './textStorage';

/**
 * Jest moves jest.mock above the imports and lets its factory use outer variables only if their
 * names begin with "mock".
 */
const mockGetItem = jest.fn(async (_key: string): Promise<string | null> => null);
jest.mock('expo-secure-store', () => ({
  getItemAsync: (key: string) => mockGetItem(key),
  setItemAsync: async () => {},
  deleteItemAsync: async () => {},
}));

const readWithLimit = (getItem: () => Promise<string | null>) =>
  readInTime<TextStorage>({ getItem, setItem: async () => {}, removeItem: async () => {} }).getItem('key');

test('a read that never returns times out', async () => {
  jest.useFakeTimers();
  // The expectation is attached before the clock moves, so the rejection already has a handler
  // when it comes.
  const silent = expect(readWithLimit(() => new Promise(() => {}))).rejects.toThrow();
  // Beyond the 8000 ms that readInTime allows.
  await jest.advanceTimersByTimeAsync(10_000);
  await silent;
  expect(await readWithLimit(async () => 'value')).toBe('value');
  await jest.advanceTimersByTimeAsync(0);
  // A read that succeeds must not leave its timer behind.
  expect(jest.getTimerCount()).toBe(0);
});

test('secure storage that never answers times out', async () => {
  jest.useFakeTimers();
  mockGetItem.mockReturnValueOnce(new Promise(() => {}));
  const settled = jest.fn();
  secureStorage.getItem('user').catch(settled);
  secureStorage.setItem('user', 'ana').then(settled);
  await jest.advanceTimersByTimeAsync(10_000);
  // Once for the read, which fails, and once for the write, which the silent read must not hold
  // up.
  expect(settled).toHaveBeenCalledTimes(2);
});
