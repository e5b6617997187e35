import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { usePendingRequest } from './usePendingRequest';

jest.mock('@/computers/live-frame/useViewerVisible', () => ({ useViewerVisible: () => true }));

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
const passTime = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => jest.useFakeTimers());
afterEach(() => queryClient.clear());

test('an answered request doesn’t appear again while the server still reports it', async () => {
  const pending = jest.spyOn(api, 'pendingBrowserLogin').mockResolvedValue({ request_id: '1' });
  const { result, unmount } = renderHook(() => usePendingRequest('anna'), { wrapper });
  await passTime(100);
  expect(result.current.request?.request_id).toBe('1');
  act(() => result.current.markAnswered('1', 'filled'));
  await passTime(3000);
  expect(result.current.request).toBeNull();
  pending.mockResolvedValue({ request_id: '2' });
  await passTime(3000);
  expect(result.current.request?.request_id).toBe('2');

  act(() => result.current.markAnswered('2', 'filled'));
  unmount();
  await passTime(100);
  pending.mockResolvedValue(null);
  expect(renderHook(() => usePendingRequest('anna'), { wrapper }).result.current.request).toBeNull();
});
