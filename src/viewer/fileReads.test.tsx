import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { statusError } from '@/cache/media/downloadMedia';
import { retryInterval } from '@/cache/queryRetries';
import { useFileReading } from './fileReads';

test.each([
  ['a server that fails on a document leads on to its text, which stays', 500, ['loading', 'failed']],
  ['a server out of reach is waited for', 0, ['loading']],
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
  jest.useRealTimers();
});
