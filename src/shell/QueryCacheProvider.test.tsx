import { useQuery } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { queryClient } from '@/cache/queryClient';
import { restoreSnapshot } from '@/cache/snapshot/keepSnapshot';
import { QueryCacheProvider } from './QueryCacheProvider';

jest.mock('@/cache/snapshot/keepSnapshot', () => ({
  restoreSnapshot: jest.fn(),
  keepSnapshot: () => () => {},
}));

test("a screen starts with the stored data, and doesn't fetch it again while it is fresh", async () => {
  jest.mocked(restoreSnapshot).mockImplementation(async () => {
    await null;
    queryClient.setQueryData(['bots'], 'of the last run');
  });
  const fetchBots = jest.fn(async () => 'fetched');
  const { result } = renderHook(() => useQuery({ queryKey: ['bots'], queryFn: fetchBots }), {
    wrapper: QueryCacheProvider,
  });
  await waitFor(() => expect(result.current.data).toBe('of the last run'));
  expect(fetchBots).not.toHaveBeenCalled();
  queryClient.clear();
});
