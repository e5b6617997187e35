import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { useStorageDeletion } from './useStorageDeletion';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <InApp>{children}</InApp>
  </QueryClientProvider>
);

test('items are deleted one after another, and lists that contain them are reloaded', async () => {
  jest.useFakeTimers();
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
  let finish = () => {};
  jest.spyOn(api, 'deleteApp').mockReturnValue(
    new Promise((resolve) => {
      finish = () => resolve(null);
    }),
  );
  const removeNote = jest.spyOn(api, 'deleteNote').mockResolvedValue(null);
  // Deleting an app also deletes the chat in which the app was made.
  queryClient.setQueryData(['threads'], { threads: [] });
  const { result } = renderHook(() => useStorageDeletion('anna'), { wrapper });
  let both: readonly Promise<void>[] = [];
  act(() => {
    const { remove } = result.current;
    both = [remove([{ kind: 'app', id: 'a' }]), remove([{ kind: 'note', id: 'b' }])];
  });
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect(removeNote).not.toHaveBeenCalled();
  finish();
  await act(() => Promise.all(both));
  expect([result.current.deleting, removeNote.mock.calls.length]).toEqual([false, 1]);
  expect(queryClient.getQueryState(['threads'])?.isInvalidated).toBe(true);
  queryClient.clear();
});
