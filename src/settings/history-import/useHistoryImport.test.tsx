/*
 * Runs the hook through two visits that share one query cache, with a commit in the first that the
 * server answers with 410.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { queryClient } from '@/cache/queryClient';
import { useHistoryImport } from './useHistoryImport';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('an export that has expired on the server must be chosen again, and is not offered on the next visit', async () => {
  const readyImport = { id: 'i1', state: 'ready' };
  // The cached record plays the part of an earlier visit: nothing is uploaded here, so the hook
  // can only get the id from the cache.
  queryClient.setQueryData(['history-import', readyImport.id], readyImport);
  jest.spyOn(api, 'getHistoryImport').mockResolvedValue(readyImport);
  jest.spyOn(api, 'commitHistoryImport').mockRejectedValue(new ApiError(410, ''));
  const visit = () => renderHook(() => useHistoryImport('anna'), { wrapper });

  const { result, unmount } = visit();
  expect(result.current.current).toEqual(readyImport);
  await act(async () => result.current.commit());
  expect(result.current).toMatchObject({
    current: undefined,
    failure: 'historyImport.errors.import_expired',
  });
  // The second visit uses the same client, so it would find the record again if the failed commit
  // had left it there.
  unmount();
  expect(visit().result.current.current).toBeUndefined();
  queryClient.clear();
});
