/*
 * Checks with a mocked fetch and fake timers that holders of one browser share a single polling
 * loop, which ends with the last release.
 */
import { browserThumbnail } from './browserThumbnails';

const mockFetchFrame = jest.fn(async (_: unknown, signal: AbortSignal) => `picture ${signal.aborted}`);
jest.mock('@/api/addresses/liveFrames', () => ({
  fetchLiveFrame: (...given: Parameters<typeof mockFetchFrame>) => mockFetchFrame(...given),
}));

test('views of one browser share its pictures, which end with the last of them', async () => {
  jest.useFakeTimers();
  const releases = [browserThumbnail('u', 'c').hold(), browserThumbnail('u', 'c').hold()];
  // The first hold asks at 0 ms and the second adds no request, so the next one is due at 3000 ms.
  await jest.advanceTimersByTimeAsync(2999);
  expect(mockFetchFrame).toHaveBeenCalledTimes(1);
  releases[0]?.();
  await jest.advanceTimersByTimeAsync(1);
  expect(mockFetchFrame).toHaveBeenCalledTimes(2);
  releases[1]?.();
  await jest.advanceTimersByTimeAsync(9000);
  expect(mockFetchFrame).toHaveBeenCalledTimes(2);
  expect(browserThumbnail('u', 'c').image.get()).toBe('picture false');
  expect(browserThumbnail('u', 'other').image.get()).toBe('');
});
