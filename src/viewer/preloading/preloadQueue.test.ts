import { api } from '@/api/api';
import { type PreloadItem, preloadFile } from './preloadFile';
import { pausePreloads, preload } from './preloadQueue';

const mockEnds = new Map<string, (isHere: boolean) => void>();
const mockStarted: string[] = [];
jest.mock('./preloadFile', () => ({
  preloadFile: jest.fn(({ name }: PreloadItem) => {
    mockStarted.push(name);
    return new Promise<boolean>((resolve) => {
      mockEnds.set(name, resolve);
    });
  }),
}));

const ask = (...names: string[]) => {
  for (const name of names) preload({ name, uri: api.sandboxFileUrl('c', name), kind: 'video' }, 'en');
};
const end = async (name: string, isHere = true) => {
  mockEnds.get(name)?.(isHere);
  await new Promise(setImmediate);
};
const started = () => mockStarted.splice(0).join('');

test('two at a time, the newest first, the oldest of too many not at all', async () => {
  ask('A', 'B', 'C', 'D', 'E', 'F', 'G');
  expect(started()).toBe('AB');
  await end('A');
  await end('B', false);
  await end('G');
  expect(started()).toBe('GFE');
  const letGo = pausePreloads();
  for (const name of ['F', 'E']) await end(name);
  expect(started()).toBe('');
  letGo();
  letGo();
  expect(started()).toBe('D');

  // A is already loaded. B has failed and C was dropped, so both are loaded again. X is on another site.
  ask('A', 'B');
  expect(started()).toBe('B');
  await end('D');
  ask('C');
  preload({ name: 'X', uri: 'https://elsewhere.example/x.mp4' }, 'en');
  expect(started()).toBe('C');
  expect(preloadFile).toHaveBeenCalledTimes(8);
});
