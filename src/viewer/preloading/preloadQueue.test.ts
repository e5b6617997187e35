import { api } from '@/api/api';
import { type PreloadItem, preloadFile } from './preloadFile';
import { pausePreloads, preload } from './preloadQueue';

const mockFinish = new Map<string, (isLoaded: boolean) => void>();
const mockStarted: string[] = [];
jest.mock('./preloadFile', () => ({
  preloadFile: jest.fn(({ name }: PreloadItem) => {
    mockStarted.push(name);
    return new Promise<boolean>((resolve) => {
      mockFinish.set(name, resolve);
    });
  }),
}));

const preloadAll = (...names: string[]) => {
  for (const name of names) preload({ name, uri: api.sandboxFileUrl('c', name), kind: 'video' }, 'en');
};
const finish = async (name: string, isLoaded = true) => {
  mockFinish.get(name)?.(isLoaded);
  await new Promise(setImmediate);
};
const takeStarted = () => mockStarted.splice(0).join('');

test('loads two files at a time, newest first, and drops the oldest of too many', async () => {
  preloadAll('A', 'B', 'C', 'D', 'E', 'F', 'G');
  expect(takeStarted()).toBe('AB');
  await finish('A');
  await finish('B', false);
  await finish('G');
  expect(takeStarted()).toBe('GFE');
  const resume = pausePreloads();
  for (const name of ['F', 'E']) await finish(name);
  expect(takeStarted()).toBe('');
  resume();
  resume();
  expect(takeStarted()).toBe('D');

  // A is already loaded. B has failed and C was dropped, so both are loaded again. X is on another site.
  preloadAll('A', 'B');
  expect(takeStarted()).toBe('B');
  await finish('D');
  preloadAll('C');
  preload({ name: 'X', uri: 'https://elsewhere.example/x.mp4' }, 'en');
  expect(takeStarted()).toBe('C');
  expect(preloadFile).toHaveBeenCalledTimes(8);
});
