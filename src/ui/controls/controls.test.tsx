import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { selectionAsync } from '@/platform/screen/haptics';
import { ElapsedTime } from '@/ui/text/ElapsedTime';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { AppSwitch } from './AppSwitch';
import { PillButton } from './PillButton';
import { SidewaysScroll } from './SidewaysScroll';
import { Touchable } from './Touchable';
import { UnreadBadge } from './UnreadBadge';
import { useDrawerHold } from './useDrawerHold';

jest.mock('@/platform/screen/haptics', () => ({ selectionAsync: jest.fn() }));
jest.mock('./useDrawerHold', () => ({
  useDrawerHold: jest.fn(jest.requireActual('./useDrawerHold').useDrawerHold),
}));
const wrapper = ThemeProvider;

test('a switch reports the other value with haptics, unless it is disabled', () => {
  const change = jest.fn();
  render(<AppSwitch onValueChange={change} accessibilityLabel="Sounds" />, { wrapper });
  fireEvent.press(screen.getByRole('switch', { name: 'Sounds', checked: false }));
  expect(change).toHaveBeenCalledWith(true);

  screen.rerender(<AppSwitch value disabled onValueChange={change} accessibilityLabel="Sounds" />);
  fireEvent.press(screen.getByRole('switch', { name: 'Sounds', checked: true, disabled: true }));
  expect(change).toHaveBeenCalledTimes(1);
  expect(selectionAsync).toHaveBeenCalledTimes(1);
});

test("a busy button can't be pressed again", () => {
  const press = jest.fn();
  render(<PillButton label="Save" loading onPress={press} />, { wrapper });
  fireEvent.press(screen.getByRole('button', { name: 'Save', busy: true, disabled: true }));
  expect(press).not.toHaveBeenCalled();
});

let clock = 0;

/**
 * Taps a button at the given times (in ms after the first tap) and returns what was pressed. After the first
 * tap, `then` is the button in that place.
 */
function tapped(then: { key: string; once?: boolean; x?: number }, times: readonly number[]) {
  clock += 10_000;
  const acted: string[] = [];
  const button = (name: string, key: string) => (
    <Touchable key={key} once={then.once} accessibilityLabel="it" onPress={() => acted.push(name)} />
  );
  render(button('Send', 'send'), { wrapper });
  for (const [place, timestamp] of [0, ...times].entries()) {
    fireEvent.press(screen.getByLabelText('it'), {
      nativeEvent: { pageX: place && then.x ? then.x : 300, pageY: 700, timestamp: clock + timestamp },
    });
    screen.rerender(button('Next', then.key));
  }
  screen.unmount();
  return acted;
}

test.each([
  ['another button that took its place, as Stop', { key: 'stop' }, [150], ['Send']],
  ['that button a little later', { key: 'stop' }, [150, 400], ['Send', 'Next']],
  ['a button elsewhere', { key: 'stop', x: 100 }, [150], ['Send', 'Next']],
  ['the same button, as one that counts', { key: 'send' }, [150], ['Send', 'Next']],
  ['the same button that acts once', { key: 'send', once: true }, [150], ['Send']],
])('a second tap right after the first, on %s', (_, then, times, acted) => {
  expect(tapped(then, times)).toEqual(acted);
});

test.each([
  [0, null],
  [-3, null],
  [99, '99'],
  [100, '99+'],
])('%i unread messages show as %s', (count, text) => {
  render(<UnreadBadge count={count} />, { wrapper });
  if (text === null) expect(screen.toJSON()).toBeNull();
  else {
    expect(screen.getByText(`${count} unread messages`)).toBeTruthy();
    expect(screen.getByText(text, { includeHiddenElements: true })).toBeTruthy();
  }
});

test('elapsed time changes with each full second since its start', () => {
  jest.useFakeTimers({ now: 1_000_400 });
  render(<ElapsedTime since={1_000_000} color="black" />, { wrapper });
  expect(screen.toJSON()).toBeNull();
  act(() => jest.advanceTimersByTime(604));
  expect(screen.toJSON()).toBeNull();
  act(() => jest.advanceTimersByTime(1));
  expect(screen.getByText('1s')).toBeTruthy();
  act(() => jest.advanceTimersByTime(61_000));
  expect(screen.getByText('1m 2s')).toBeTruthy();
  jest.useRealTimers();
});

test.each([
  ["of a wide table don't move", 700, true],
  ['of a table that fits move', 300, false],
])('swipes on the cells %s the drawer', (_, contentWidth, isHeld) => {
  render(<SidewaysScroll testID="table" />);
  fireEvent(screen.getByTestId('table'), 'layout', { nativeEvent: { layout: { width: 360 } } });
  fireEvent(screen.getByTestId('table'), 'contentSizeChange', contentWidth, 200);
  expect(useDrawerHold).toHaveBeenLastCalledWith(isHeld);
});
