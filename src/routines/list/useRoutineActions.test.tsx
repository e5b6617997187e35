/*
 * Checks that `remove` isn't held up by a `run` that is still waiting for its answer.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { useRoutineActions } from './useRoutineActions';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <InApp>{children}</InApp>
  </QueryClientProvider>
);

test('a routine is deleted also while another one is being started', async () => {
  jest.useFakeTimers();
  // This promise stays pending, so the first action is busy for the whole test.
  jest.spyOn(api, 'runScheduleNow').mockReturnValue(new Promise(() => {}));
  const remove = jest.spyOn(api, 'deleteSchedule').mockResolvedValue(null);
  const { result } = renderHook(() => useRoutineActions(), { wrapper });
  await act(async () => {
    // Not awaited, because it would never finish and the deletion below would not be reached.
    void result.current.run({ id: 'a' });
    await result.current.remove([{ id: 'b' }]);
  });
  expect(remove.mock.calls).toEqual([['b']]);
  // The client is shared with the app's code, so its cache is emptied afterwards.
  queryClient.clear();
});
