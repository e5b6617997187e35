/*
 * Checks with fake timers that the thumbnail is polled only while the hook is mounted, and that
 * the last picture is kept for each user. The steps build on each other: later renders rely on the
 * picture from the first visit.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useBrowserThumbnail } from './useBrowserThumbnail';

/**
 * Jest lifts `jest.mock` above the imports and lets its factories use outside variables only if
 * their names start with `mock`.
 */
let mockUser = 'anna';
jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: { id: mockUser } }) }));
jest.mock('./useViewerVisible', () => ({ useViewerVisible: () => true }));
const mockFetchFrame = jest.fn(async () => 'picture');
jest.mock('@/api/addresses/liveFrames', () => ({ fetchLiveFrame: () => mockFetchFrame() }));

const passTime = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test('the thumbnail is polled while the page is visible, and the last one appears at the same user’s next visit', async () => {
  jest.useFakeTimers();
  const visit = renderHook(() => useBrowserThumbnail(true));
  await passTime(3000);
  expect([visit.result.current, mockFetchFrame.mock.calls.length]).toEqual(['picture', 2]);
  visit.unmount();
  await passTime(9000);
  expect(mockFetchFrame).toHaveBeenCalledTimes(2);

  mockFetchFrame.mockResolvedValue('');
  expect(renderHook(() => useBrowserThumbnail(true)).result.current).toBe('picture');
  expect(renderHook(() => useBrowserThumbnail(false)).result.current).toBe('');
  mockUser = 'ben';
  expect(renderHook(() => useBrowserThumbnail(true)).result.current).toBe('');
});
