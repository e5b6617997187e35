/*
 * Collects the message listeners that the hook adds, puts one of its own behind them, and hands
 * three events down that row, noting which get to its end.
 */
import { renderHook } from '@testing-library/react-native';
import { useFrameDoor } from './frameDoor';

test('what a page says past the one around it is not even read', () => {
  const listeners: ((event: object) => void)[] = [];
  const addEventListener = (_: string, listener: (event: object) => void) => listeners.push(listener);
  Object.assign(window, { addEventListener, removeEventListener: () => {} });
  const heard: string[] = [];
  renderHook(() => useFrameDoor(true));
  // It has to come after `renderHook`: a listener can only stop those that were added later.
  listeners.push(({ data }: { data?: string }) => heard.push(String(data)));

  const outer = { top: window, parent: window };
  for (const [name, source] of Object.entries({
    outer,
    inner: { top: window, parent: outer },
    gone: null,
  })) {
    // Begins anew with each event, so one that is stopped doesn't hold up the next.
    let isStopped = false;
    const event = { source, data: name, stopImmediatePropagation: () => (isStopped = true) };
    for (const listener of listeners) if (!isStopped) listener(event);
  }
  expect(heard).toEqual(['outer']);
});
