import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { settleBrowserLogin } from './sign-in/loginNotes';
import { usePendingRequest } from './usePendingRequest';

jest.mock('@/computers/live-frame/useViewerVisible', () => ({ useViewerVisible: () => true }));

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => jest.useFakeTimers());
afterEach(() => queryClient.clear());

test.each(['answered here', 'over elsewhere', 'withdrawn'])(
  'what is typed for one site goes to no other, whose request comes meanwhile: %s',
  async (end) => {
    const requestOf = (host: string) => ({ request_id: `${host} ${end}`, conversation_id: host, host });
    const [bank, evil] = [requestOf('bank.example'), requestOf('evil.example')];
    const pending = jest.spyOn(api, 'pendingBrowserLogin').mockResolvedValue(bank);
    const { result } = renderHook(() => usePendingRequest('anna'), { wrapper });
    const host = () => result.current.request?.host;
    await pass(500);
    pending.mockResolvedValue(evil);
    await pass(10_000);
    expect(host()).toBe('bank.example');

    if (end === 'withdrawn') {
      pending.mockResolvedValue(null);
      await pass(3000);
      expect([host(), result.current.isAsked]).toEqual([undefined, false]);
      return;
    }
    act(() => {
      if (end === 'answered here') result.current.settle(bank.request_id, 'filled');
      else settleBrowserLogin(bank.request_id, 'expired');
    });
    // It comes up anew. Keys that are still on their way go to no page.
    expect([host(), result.current.isAsked]).toEqual([undefined, true]);
    await pass(400);
    expect(host()).toBe('evil.example');
  },
);
