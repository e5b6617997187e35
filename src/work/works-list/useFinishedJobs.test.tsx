import { QueryClientProvider, useQuery } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { useFinishedJobs } from './useFinishedJobs';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['is dismissed', null, 2],
  ['can’t be dismissed', new Error('refused'), 1],
])('a finished job that %s causes no endless requests', async (_, refusal, reads) => {
  queryClient.clear();
  let jobs = [{ job_id: 'a', status: 'done' }];
  const read = jest.fn(async () => jobs);
  const dismiss = jest.spyOn(api, 'dismissAppGenJob').mockReset();
  dismiss.mockImplementation(async () => {
    if (refusal) throw refusal;
    jobs = [];
  });
  const { unmount } = renderHook(
    () => useFinishedJobs(useQuery({ queryKey: ['app-gen-jobs'], queryFn: read }).data),
    { wrapper },
  );
  await act(() => jest.advanceTimersByTimeAsync(5000));
  expect([dismiss.mock.calls.length, read.mock.calls.length]).toEqual([1, reads]);
  unmount();
});
