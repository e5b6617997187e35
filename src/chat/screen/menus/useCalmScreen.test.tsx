import { act, renderHook } from '@testing-library/react-native';
import { modalClosing, modalOpened } from '@/ui/layout/openModals';
import { useCalmScreen } from './useCalmScreen';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('what comes up by itself waits for whoever types, and for what is open', () => {
  const { result, rerender } = renderHook(useCalmScreen, { initialProps: '' });
  const after = (ms: number) => {
    act(() => jest.advanceTimersByTime(ms));
    return result.current;
  };
  expect(after(600)).toBe(true);
  for (const written of ['W', 'Wh', 'W', '']) {
    rerender(written);
    expect(after(500)).toBe(false);
  }
  expect(after(100)).toBe(true);

  act(() => modalOpened('menu'));
  expect(after(2000)).toBe(false);
  act(() => modalClosing('menu'));
  expect(after(500)).toBe(false);
  expect(after(100)).toBe(true);
});
