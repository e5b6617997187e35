import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import type { MyApp } from '@/api/endpoints/work/miniApps';
import { ApiError } from '@/api/request/apiError';
import { queryClient } from '@/cache/queryClient';
import { createAppRunner } from '../appRunner';
import { useOwnApp } from './useOwnApp';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
const screen = {
  giveUp() {},
  runAnother() {},
  handOn() {},
  showBrowser() {},
  tellPage() {},
  saveFile: async () => true,
};

afterEach(() => queryClient.clear());

test.each([
  ['before it was opened', -60_000, 0],
  ['before its record could be read', 2000, 1],
])('an app that was changed %s', async (_, changedAfter, reloads) => {
  jest.useFakeTimers();
  const token = 'a3000000-0000-4000-8000-000000000001';
  const address = `http://localhost:4810/api/apps/view/${token}/`;
  jest.spyOn(api, 'openSharedApp').mockResolvedValue({ owned: true, app_url: address });
  const runner = createAppRunner(address, true, () => screen);
  await runner.open();
  const reload = jest.spyOn(runner, 'reload').mockResolvedValue();
  const updated_at = new Date(Date.now() + changedAfter).toISOString();
  jest
    .spyOn(api, 'getMyApp')
    .mockRejectedValueOnce(new ApiError(500, 'Busy'))
    .mockResolvedValue({ id: 'a', token, updated_at } as MyApp);
  const sought = { givenId: 'a', isSignedIn: true, isInFront: true };
  const { unmount } = renderHook(() => useOwnApp(runner, sought), { wrapper });
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(reload).toHaveBeenCalledTimes(reloads);
  unmount();
});
