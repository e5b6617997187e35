/*
 * Checks how the query cache reacts to two events: a memory warning, which removes queries, and a
 * new credit unit, which only marks some as outdated.
 */
import { QueryObserver } from '@tanstack/react-query';
import { warnOfMemory } from '@test/platform/system/memoryWarning';
import { noteCreditUnit } from '@/usage/credits/creditUnit';
import { installMemoryWarningHandler, onMemoryShort } from './memoryWarning';
import { queryClient } from './queryClient';

afterEach(() => queryClient.clear());

test('when memory is short, data that no screen shows are removed, except for essential ones', () => {
  const trimmed = jest.fn();
  onMemoryShort(trimmed);
  installMemoryWarningHandler();
  // The second call must change nothing, or the listener below would run twice for one warning.
  installMemoryWarningHandler();
  for (const key of [['messages', 1], ['messages', 2], ['threads']] as const)
    queryClient.setQueryData(key, []);
  // An observer makes this query active, which spares it. `threads` has none and stays because it
  // is essential.
  const leave = new QueryObserver(queryClient, { queryKey: ['messages', 2] }).subscribe(() => {});

  warnOfMemory();
  expect(
    queryClient
      .getQueryCache()
      .getAll()
      .map(({ queryKey }) => queryKey),
  ).toEqual([['messages', 2], ['threads']]);
  expect(trimmed).toHaveBeenCalledTimes(1);
  leave();
});

test('amounts are fetched anew when their unit changes', () => {
  queryClient.setQueryData(['balance', 'me'], 5);
  queryClient.setQueryData(['threads'], []);
  noteCreditUnit(1);
  // No observer is subscribed here, so the outdated query stays marked instead of being fetched at
  // once.
  const outdated = queryClient.getQueryCache().findAll({ predicate: ({ state }) => state.isInvalidated });
  expect(outdated.map(({ queryKey }) => queryKey[0])).toEqual(['balance']);
});
