/*
 * Checks when the keyboard hook asks for the keyboard and when it reports it as away. Fake timers
 * drive the hook's delays, `setKeyboard` plays the phone's keyboard, and a fake field records its
 * focus calls in order.
 */
import { setKeyboard } from '@test/platform/screen/keyboard';
import { act, renderHook } from '@testing-library/react-native';
import type { TextInputHandle } from '@/ui/text/Text';
import { useStandingKeyboard } from './useStandingKeyboard';

// The hook must read the same module instance that `setKeyboard` changes, or the tests would move
// a keyboard nobody watches.
jest.mock('@/platform/screen/keyboard', () => jest.requireActual('@test/platform/screen/keyboard'));

beforeEach(() => jest.useFakeTimers());
// The fake keyboard is shared by all tests here, so it is closed again after each one.
afterEach(() => act(() => setKeyboard(null)));

/** Imitates a field that keeps the focus when Android closes its keyboard. */
function renderKeyboard(active = true) {
  // Keeps the order of calls: the field still has the focus, so it has to be blurred before
  // focusing can open the keyboard.
  const steps: string[] = [];
  let hasFocus = true;
  const field = {
    isFocused: () => hasFocus,
    focus() {
      steps.push('focus');
      hasFocus = true;
    },
    blur() {
      steps.push('blur');
      hasFocus = false;
    },
  };
  const ref = { current: field as unknown as TextInputHandle | null };
  const { result } = renderHook(() => useStandingKeyboard(ref, active));
  return { steps, ref, keyboard: () => result.current };
}
const passTime = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test('a closed keyboard is opened once, and then reported as away', () => {
  const { steps, keyboard } = renderKeyboard();
  // The hook asks after 1200 ms, and the other 80 ms cover the gap between blur and focus.
  passTime(1280);
  expect(steps).toEqual(['blur', 'focus']);
  expect(keyboard().away).toBe(false);
  // 1280 + 720 = 2000 ms, the moment at which a missing keyboard counts as away.
  passTime(720);
  expect(keyboard().away).toBe(true);
  act(() => setKeyboard({ height: 300, screenY: 500 }));
  expect(keyboard().away).toBe(false);
});

test.each([
  ['is open', true, { height: 300, screenY: 500 }],
  ['may not stay open', false, null],
])('a keyboard that %s isn’t opened', (_, active, frame) => {
  // Set before rendering, so the hook finds the keyboard open from its first render.
  act(() => setKeyboard(frame));
  const { steps, keyboard } = renderKeyboard(active);
  passTime(5000);
  expect([steps, keyboard().away]).toEqual([[], false]);
});

test('a field that has replaced the first one doesn’t get the focus', () => {
  const { steps, ref, keyboard } = renderKeyboard();
  keyboard().ask();
  // The field disappears between the blur and the delayed focus, so the focus must be dropped.
  ref.current = null;
  passTime(80);
  expect(steps).toEqual(['blur']);
});
