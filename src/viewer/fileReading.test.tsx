import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { statusError } from '@/cache/media/downloadMedia';
import { retryInterval } from '@/cache/queryRetries';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { readHtmlPage, useFileReading } from './fileReading';

jest.mock('@/cache/media/mediaCache', () => ({
  readCachedRemoteText: async (_url: string, _name: string, maxLength: number) => 'x'.repeat(maxLength),
}));
jest.mock('@/platform/screen/keepAwake', () => ({ useKeepAwakeWhile: jest.fn() }));

test.each([
  ['after an HTTP error, reading has failed and isn’t tried again', 500, ['loading', 'failed']],
  ['without a connection, reading is tried again', 0, ['loading']],
])('%s', async (_, status, expected) => {
  jest.useFakeTimers();
  const client = new QueryClient({ defaultOptions: { queries: { refetchInterval: retryInterval } } });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const seen: string[] = [];
  const read = () => Promise.reject(statusError(status));
  renderHook(
    () => {
      const reading = useFileReading('pages', { uri: 'https://example.com/a' }, read);
      if (reading.status !== seen.at(-1)) seen.push(reading.status);
    },
    { wrapper },
  );
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(seen).toEqual(expected);
  const awake = jest.mocked(useKeepAwakeWhile).mock.calls.splice(0).flat();
  expect(awake.filter((isAwake, index) => isAwake !== awake[index - 1])).toEqual([true, false]);
  jest.useRealTimers();
});

test('a page that is too long to be read whole fails, instead of being shown in part', async () => {
  const reading = readHtmlPage('https://example.com/a', { cacheName: 'table.html' });
  await expect(reading).rejects.toThrow('too long');
});
