/*
 * Checks that a reached end is remembered while reading is blocked, and that its tries are
 * limited.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useNextPage } from './useNextPage';

test('if the end is reached while the list is loading, the next page follows once', () => {
  const read = jest.fn();
  const { result, rerender } = renderHook(useNextPage, { initialProps: { count: 1, mayRead: false, read } });
  act(() => result.current());
  expect(read).not.toHaveBeenCalled();
  const free = { count: 1, mayRead: true, read };
  rerender(free);
  expect(read).toHaveBeenCalledTimes(1);
  rerender({ ...free, mayRead: false });
  // The end was noted at count 1, so with two items the leftover tries no longer apply.
  rerender({ ...free, count: 2 });
  expect(read).toHaveBeenCalledTimes(1);
});

test("a next page that keeps failing isn't requested forever", () => {
  const read = jest.fn();
  const free = { count: 1, mayRead: true, read };
  const { result, rerender } = renderHook(useNextPage, { initialProps: free });
  act(() => result.current());
  // The call itself reads once and the first two rounds once each; the other seven find no tries
  // left.
  for (let failure = 0; failure < 9; failure += 1) {
    rerender({ ...free, mayRead: false });
    rerender(free);
  }
  expect(read).toHaveBeenCalledTimes(3);
});
