/*
 * Checks when `useKeptPlaces` holds the old order and when it gives it up, using fake timers.
 */
import { act, renderHook } from '@testing-library/react-native';
import type { Routine } from '../routineRecords';
import { useKeptPlaces } from './useKeptPlaces';

const routine = (id: string, status = 'active'): Routine => ({ id, status });

test('a routine that was switched off keeps its place for a moment; one that is gone leaves it at once', () => {
  jest.useFakeTimers();
  const { result, rerender } = renderHook(useKeptPlaces, { initialProps: [routine('a'), routine('b')] });
  const ids = () =>
    [result.current.live, result.current.ended].map((some) => some.map(({ id }) => id).join());
  // The ids are the same, so 'a' keeps its place but already carries its new status.
  rerender([routine('b'), routine('a', 'paused')]);
  expect(ids()).toEqual(['a,b', '']);
  expect(result.current.live[0]?.status).toBe('paused');
  // 2000 ms is past the 1400 ms for which places are kept.
  act(() => jest.advanceTimersByTime(2000));
  expect(ids()).toEqual(['b', 'a']);
  rerender([routine('a', 'paused')]);
  expect(ids()).toEqual(['', 'a']);
  jest.useRealTimers();
});
