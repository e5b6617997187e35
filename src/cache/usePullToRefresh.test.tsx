import { onlineManager } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { usePullToRefresh } from './usePullToRefresh';

afterEach(() => onlineManager.setOnline(true));

test('a pull spins until the list was read, and not for a network that is away', async () => {
  let finish = () => {};
  const { result } = renderHook(() =>
    usePullToRefresh(() => new Promise<void>((resolve) => (finish = resolve))),
  );
  act(() => result.current.onRefresh());
  expect(result.current.refreshing).toBe(true);
  await act(async () => finish());
  expect(result.current.refreshing).toBe(false);

  onlineManager.setOnline(false);
  act(() => result.current.onRefresh());
  expect(result.current.refreshing).toBe(false);
});
