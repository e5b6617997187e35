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
  openOtherApp() {},
  openExternally() {},
  showBrowser() {},
  postToPage() {},
  exitPageFullscreen() {},
  shareFile() {},
};

afterEach(() => queryClient.clear());

const token = 'a3000000-0000-4000-8000-000000000001';
const otherToken = 'a3000000-0000-4000-8000-000000000002';

test.each([
  ['that was changed before it was opened', token, -60_000, 0],
  ['that was changed before its record could be read', token, 2000, 1],
  ['whose link names another one', otherToken, 2000, 0],
])('reloads an app %s', async (_, recordToken, changedAfter, reloads) => {
  jest.useFakeTimers();
  const address = `http://localhost:4810/api/apps/view/${token}/`;
  jest.spyOn(api, 'openSharedApp').mockResolvedValue({ owned: true, app_url: address });
  const runner = createAppRunner(address, true, () => screen);
  await runner.open();
  const reload = jest.spyOn(runner, 'reload').mockResolvedValue();
  const updated_at = new Date(Date.now() + changedAfter).toISOString();
  jest
    .spyOn(api, 'getMyApp')
    .mockRejectedValueOnce(new ApiError(500, 'Busy'))
    .mockResolvedValue({ id: 'a', token: recordToken, updated_at } as MyApp);
  const options = { appIdFromLink: 'a', isSignedIn: true, isInFront: true };
  const { result, unmount } = renderHook(() => useOwnApp(runner, options), { wrapper });
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(reload).toHaveBeenCalledTimes(reloads);
  expect([result.current.canEdit, result.current.app !== null]).toEqual(Array(2).fill(recordToken === token));
  unmount();
});
