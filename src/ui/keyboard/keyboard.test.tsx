import { keyboard, setKeyboard } from '@test/platform/screen/keyboard';
import { act, renderHook } from '@testing-library/react-native';
import type { MeasureOnSuccessCallback } from 'react-native';
import type { TextInputHandle } from '@/ui/text/Text';
import { focusWithKeyboard } from './focusWithKeyboard';
import { useKeyboardHeight, useKeyboardVisible } from './keyboardState';
import { useAndroidKeyboardInset } from './useAndroidKeyboardInset';
import { useTapToDismissKeyboard } from './useTapToDismissKeyboard';

jest.mock('@/platform/screen/keyboard', () => jest.requireActual('@test/platform/screen/keyboard'));
afterEach(() => act(() => setKeyboard(null)));

const KEYBOARD = { height: 300, screenY: 500 };

function measuredView() {
  const answers: (() => void)[] = [];
  const inset = renderHook(useAndroidKeyboardInset);
  const measure = (answer: MeasureOnSuccessCallback) => answers.push(() => answer(0, 0, 390, 600, 0, 100));
  Object.assign(inset.result.current.ref, { current: { measure } });
  return { bottom: () => inset.result.current.bottom, answer: () => act(() => answers.shift()?.()) };
}

test('a view gets padding for the keyboard that covers it', () => {
  const { bottom, answer } = measuredView();
  act(() => setKeyboard(KEYBOARD));
  answer();
  expect(bottom()).toBe(200);
  act(() => setKeyboard({ height: 60, screenY: 740 }));
  answer();
  expect(bottom()).toBe(0);
});

test('a measurement that arrives after the keyboard has closed is ignored', () => {
  const { bottom, answer } = measuredView();
  act(() => setKeyboard(KEYBOARD));
  act(() => setKeyboard(null));
  answer();
  expect(bottom()).toBe(0);
});

test("layers above the pages get the keyboard's height", () => {
  const { result } = renderHook(() => [useKeyboardHeight(), useKeyboardVisible()]);
  expect(result.current).toEqual([0, false]);
  act(() => setKeyboard(KEYBOARD));
  expect(result.current).toEqual([300, true]);
  act(() => setKeyboard(null));
  expect(result.current).toEqual([0, false]);
});

const onPhone = (pageX: number) => ({ nativeEvent: { pageX, pageY: 50 } });
const inBrowser = (pageX: number) => ({
  nativeEvent: Object.assign(new Event('touch'), { changedTouches: [{ pageX, pageY: 50 }] }),
});

test.each([
  ['a tap puts the keyboard away', onPhone, 10, 100, true],
  ['a drag leaves it', onPhone, 11, 100, false],
  ['a drag leaves it in browsers, too', inBrowser, 11, 100, false],
  ['a long press, which selects text, leaves it', onPhone, 0, 500, false],
])('%s', (_, touch, distance, duration, dismissed) => {
  jest.useFakeTimers();
  const onTap = jest.fn();
  const { result } = renderHook(() => useTapToDismissKeyboard(onTap));
  setKeyboard(KEYBOARD);
  result.current.onTouchEnd(touch(0));
  expect(keyboard.frame()).not.toBeNull();
  result.current.onTouchStart(touch(100));
  jest.advanceTimersByTime(duration);
  result.current.onTouchEnd(touch(100 + distance));
  expect(keyboard.frame() === null).toBe(dismissed);
  expect(onTap).toHaveBeenCalledTimes(dismissed ? 1 : 0);
  jest.useRealTimers();
});

test.each([
  ['opens again for a focused field after Back has closed it', null, ['blur', 'focus']],
  ["doesn't flicker while it is open", KEYBOARD, ['focus']],
])('the keyboard %s', (_, frame, expected) => {
  jest.useFakeTimers();
  setKeyboard(frame);
  const calls: string[] = [];
  const field = {
    isFocused: () => calls.at(-1) !== 'blur',
    blur: () => calls.push('blur'),
    focus: () => calls.push('focus'),
  };
  focusWithKeyboard({ current: field as unknown as TextInputHandle });
  jest.runAllTimers();
  expect(calls).toEqual(expected);
  jest.useRealTimers();
});
