import { readInTime } from './readInTime';
import { secureStorage } from './secureStorage';
import type { TextStorage } from './textStorage';

const mockSecret = jest.fn(async (_key: string): Promise<string | null> => null);
jest.mock('expo-secure-store', () => ({
  getItemAsync: (key: string) => mockSecret(key),
  setItemAsync: async () => {},
  deleteItemAsync: async () => {},
}));

const reading = (getItem: () => Promise<string | null>) =>
  readInTime<TextStorage>({ getItem, setItem: async () => {}, removeItem: async () => {} }).getItem('key');

test('a read that is never answered fails in the end; an answer comes through', async () => {
  jest.useFakeTimers();
  const silent = expect(reading(() => new Promise(() => {}))).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(10_000);
  await silent;
  expect(await reading(async () => 'value')).toBe('value');
  await jest.advanceTimersByTimeAsync(0);
  expect(jest.getTimerCount()).toBe(0);
});

test('a silent secure storage keeps nobody waiting for ever', async () => {
  jest.useFakeTimers();
  mockSecret.mockReturnValueOnce(new Promise(() => {}));
  const settled = jest.fn();
  secureStorage.getItem('user').catch(settled);
  secureStorage.setItem('user', 'ana').then(settled);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(settled).toHaveBeenCalledTimes(2);
});
