import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { statusError } from '@/cache/media/downloadMedia';
import { useReading } from './fileReads';

test.each([
  ['a server that fails on a document leads on to its text', 500, { status: 'failed', answer: 500 }],
  ['a server out of reach is waited for', 0, { status: 'open', troubled: true }],
])('%s', async (_, status, expected) => {
  const client = new QueryClient({ defaultOptions: { queries: { retryDelay: 1 } } });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const read = () => Promise.reject(statusError(status));
  const { result } = renderHook(() => useReading('pages', { uri: 'https://example.com/a' }, read), {
    wrapper,
  });
  await waitFor(() => expect(result.current).toEqual(expected));
});
