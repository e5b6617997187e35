/*
 * Tests a settings row, a pushed page and the swipe rules of `usePageSlide`. The page tests
 * rerender with new props as a parent would and advance fake timers to let slides and double taps
 * run their course. The swipe cases call the two rule functions directly, without rendering.
 */
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from '@/ui/text/Text';
import { PushedPage } from './PushedPage';
import { SettingsRow } from './SettingsRow';
import { beginsPageSwipe, closesPage } from './usePageSlide';

// No navigator is mounted here. The empty router is enough as long as nothing calls its methods.
jest.mock('expo-router', () => ({ useRouter: () => ({}), useFocusEffect: () => {} }));

test('a settings row is a button only if it can be pressed', () => {
  const press = jest.fn();
  const row = <SettingsRow label="Storage" detail="12 files" value="3 GB" onPress={press} />;
  render(row, { wrapper: OnPhone });
  fireEvent.press(screen.getByRole('button', { name: '12 files · 3 GB' }));
  expect(press).toHaveBeenCalledTimes(1);

  screen.rerender(<SettingsRow label="Storage" detail="" disabled />);
  expect(screen.queryByRole('button')).toBeNull();
});

test('a closed page stays mounted until it has slid out, and can be shown again meanwhile', () => {
  jest.useFakeTimers();
  const close = jest.fn();
  const page = (visible: boolean) => (
    <PushedPage visible={visible} onClose={close} title="Add a computer">
      <Text>Choose one</Text>
    </PushedPage>
  );
  const shown = () => screen.queryByText('Choose one') !== null;
  const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

  render(page(true), { wrapper: OnPhone });
  fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  expect(close).toHaveBeenCalledTimes(1);
  // The parent has been told to close but hasn't hidden the page, so it has to stay.
  wait(1000);
  expect(shown()).toBe(true);

  screen.rerender(page(false));
  // 100 ms falls inside the 220 ms of a slide out. Showing the page again must cancel the pending
  // unmount, or the page would vanish during the next wait.
  wait(100);
  screen.rerender(page(true));
  wait(1000);
  expect(shown()).toBe(true);

  screen.rerender(page(false));
  wait(1000);
  expect(shown()).toBe(false);
  jest.useRealTimers();
});

test("the second tap of a double tap that closes a layer doesn't reach the page", () => {
  jest.useFakeTimers();
  const close = jest.fn();
  // Can name `page` before its declaration, since it runs only on a press.
  const closeLayer = () => screen.rerender(page(false));
  const layer = <SettingsRow label="Close" detail="" onPress={closeLayer} />;
  const page = (isCovered: boolean) => (
    <PushedPage visible onClose={close} overlay={isCovered ? { content: layer, onClose: closeLayer } : null}>
      <Text>Choose one</Text>
    </PushedPage>
  );
  render(page(true), { wrapper: OnPhone });
  act(() => jest.advanceTimersByTime(60_000));
  // Both taps hit the same point, 50 ms apart. The first removes the overlay, so the second lands
  // on the page's own button.
  for (const name of ['Close', 'Back']) {
    fireEvent.press(screen.getByRole('button', { name }), { nativeEvent: { pageX: 30, pageY: 30 } });
    act(() => jest.advanceTimersByTime(50));
  }
  expect(close).not.toHaveBeenCalled();
  jest.useRealTimers();
});

// At a width of 390, a slow swipe must pass 128.7 points: 140 does, 117 doesn't. 60 closes by its
// speed, 0.6 against a limit of 0.5. A start at 40 lies outside the 28-point edge, so that swipe
// never begins.
test.each([
  ['from the edge, far', 20, 140, 0.1, true],
  ['from the edge, short and slow', 20, 117, 0.1, false],
  ['from the edge, short and fast', 20, 60, 0.6, true],
  ['from the middle', 40, 300, 2, false],
])('a swipe %s', (_, from, dx, vx, closes) => {
  const swipe = { moveX: from + dx, dx, dy: 0, vx };
  expect(beginsPageSwipe(swipe) && closesPage(swipe, 390)).toBe(closes);
});
