/*
 * Checks that the spinner follows the promise of a pull, and stays off without a network.
 */
import { onlineManager } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { usePullToRefresh } from './usePullToRefresh';

// The online state is shared, so it would leak into later tests.
afterEach(() => onlineManager.setOnline(true));

test('the spinner turns until the list is loaded, and not while offline', async () => {
  let finish = () => {};
  const { result } = renderHook(() =>
    usePullToRefresh(() => new Promise<void>((resolve) => (finish = resolve))),
  );
  act(() => result.current.onRefresh());
  expect(result.current.refreshing).toBe(true);
  // The async act lets the promise's finally callback run before the spinner is checked.
  await act(async () => finish());
  expect(result.current.refreshing).toBe(false);

  onlineManager.setOnline(false);
  act(() => result.current.onRefresh());
  expect(result.current.refreshing).toBe(false);
});
