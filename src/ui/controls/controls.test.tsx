import { returnToApp } from '@test/returnToApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Activity } from 'react';
import { Dimensions, Platform } from 'react-native';
import { selectionAsync } from '@/platform/screen/haptics';
import { whileAsked } from '@/platform/system/appLeft';
import { modalClosing, modalOpened } from '@/ui/layout/openModals';
import { ElapsedTime } from '@/ui/text/ElapsedTime';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { AppSwitch } from './AppSwitch';
import { PillButton } from './PillButton';
import { Touchable } from './Touchable';
import { UnreadBadge } from './UnreadBadge';
import { UnaskedContext } from './unread';

jest.mock('@/platform/screen/haptics', () => ({ selectionAsync: jest.fn() }));
const wrapper = ThemeProvider;

test('a switch asks for the other value and can be felt; a disabled one does neither', () => {
  const change = jest.fn();
  render(<AppSwitch onValueChange={change} accessibilityLabel="Sounds" />, { wrapper });
  fireEvent.press(screen.getByRole('switch', { name: 'Sounds', checked: false }));
  expect(change).toHaveBeenCalledWith(true);

  screen.rerender(<AppSwitch value disabled onValueChange={change} accessibilityLabel="Sounds" />);
  fireEvent.press(screen.getByRole('switch', { name: 'Sounds', checked: true, disabled: true }));
  expect(change).toHaveBeenCalledTimes(1);
  expect(selectionAsync).toHaveBeenCalledTimes(1);
});

test('a button at work can not be pressed again', () => {
  const press = jest.fn();
  render(<PillButton label="Save" loading onPress={press} />, { wrapper });
  fireEvent.press(screen.getByRole('button', { name: 'Save', busy: true, disabled: true }));
  expect(press).not.toHaveBeenCalled();
});

test.each([
  ['a phone', { pageX: 300 }],
  // Which counts each tap as the first.
  ["a phone's browser", { pageX: 100, pointerType: 'touch', detail: 1 }],
])('on %s a double tap takes one row away, and not the next that comes up under the finger', (_, kind) => {
  jest.useFakeTimers();
  const remove = jest.fn();
  const rowOf = (name: string) => (
    <Touchable key={name} goesWithRow accessibilityLabel={name} onPress={() => remove(name)} />
  );
  render(<>{['one', 'two'].map(rowOf)}</>, { wrapper });
  for (const [name, pauseMs] of [
    ['one', 120],
    ['two', 1000],
    ['two', 0],
  ] as const) {
    fireEvent.press(screen.getByLabelText(name), { nativeEvent: { pageY: 700, ...kind } });
    jest.advanceTimersByTime(pauseMs);
  }
  expect(remove.mock.calls).toEqual([['one'], ['two']]);
  jest.useRealTimers();
});

test('a finger that taps on while the app comes up again presses nothing until it rests', () => {
  jest.useFakeTimers();
  const send = jest.fn();
  render(<Touchable accessibilityLabel="Send" onPress={send} />, { wrapper });
  const tapAfter = (ms: number) => {
    jest.advanceTimersByTime(ms);
    fireEvent.press(screen.getByLabelText('Send'));
  };
  returnToApp();
  for (let taps = 0; taps < 5; taps += 1) tapAfter(400);
  expect(send).not.toHaveBeenCalled();
  tapAfter(600);
  expect(send).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

test('who comes back from a picker presses at once', async () => {
  const send = jest.fn();
  render(<Touchable accessibilityLabel="Send" onPress={send} />, { wrapper });
  await whileAsked(async () => returnToApp());
  fireEvent.press(screen.getByLabelText('Send'));
  expect(send).toHaveBeenCalled();
});

test('on an older phone, each touch of the app’s half of the screen counts', () => {
  const half = Dimensions.get('screen');
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(28);
  jest
    .spyOn(Dimensions, 'get')
    .mockImplementation((of) => (of === 'screen' ? half : { ...half, height: half.height / 2 }));
  const send = jest.fn();
  render(<Touchable accessibilityLabel="Send" onPress={send} />, { wrapper });
  returnToApp();
  fireEvent.press(screen.getByLabelText('Send'));
  expect(send).toHaveBeenCalled();
  jest.restoreAllMocks();
});

test('whoever goes on tapping takes one row after the other away', () => {
  jest.useFakeTimers();
  const remove = jest.fn();
  render(<Touchable goesWithRow accessibilityLabel="Remove" onPress={remove} />, { wrapper });
  for (let taps = 0; taps < 5; taps += 1) {
    fireEvent.press(screen.getByLabelText('Remove'), { nativeEvent: { pageX: 300, pageY: 700 } });
    jest.advanceTimersByTime(200);
  }
  expect(remove).toHaveBeenCalledTimes(4);
  jest.useRealTimers();
});

test('a double tap presses nothing that came up under it, and no button that has become another', () => {
  jest.useFakeTimers();
  const pressed: string[] = [];
  const named = (name: string, key: string) => (
    <Touchable key={key} purpose={name} accessibilityLabel={name} onPress={() => pressed.push(name)} />
  );
  const tap = (name: string) => {
    fireEvent.press(screen.getByLabelText(name), { nativeEvent: { pageX: 300, pageY: 700 } });
    jest.advanceTimersByTime(50);
  };
  render(named('Send', 'send'), { wrapper });
  tap('Send');
  screen.rerender(named('Stop', 'other'));
  tap('Stop');
  expect(pressed).toEqual(['Send']);
  jest.advanceTimersByTime(1000);
  tap('Stop');
  screen.rerender(named('Call', 'other'));
  tap('Call');
  expect(pressed).toEqual(['Send', 'Stop']);
  jest.useRealTimers();
});

test('a finger that came down on one answer gives no other', () => {
  const press = jest.fn();
  const answer = (question: string) => (
    <UnaskedContext value={question}>
      <Touchable purpose="Allow" accessibilityLabel="Allow" onPress={press} />
    </UnaskedContext>
  );
  render(answer('1'), { wrapper });
  const button = screen.getByLabelText('Allow');
  fireEvent(button, 'pressIn');
  screen.rerender(answer('2'));
  fireEvent.press(button);
  expect(press).not.toHaveBeenCalled();
  fireEvent(button, 'pressIn');
  fireEvent.press(button);
  expect(press).toHaveBeenCalledTimes(1);
});

test('a double tap presses nothing that was drawn before, but out of sight', () => {
  jest.useFakeTimers();
  const press = jest.fn();
  const panel = (mode: 'hidden' | 'visible') => (
    <>
      <Touchable accessibilityLabel="Open" onPress={() => screen.rerender(panel('visible'))} />
      <Activity mode={mode}>
        <Touchable accessibilityLabel="Settings" onPress={press} />
      </Activity>
    </>
  );
  render(panel('hidden'), { wrapper });
  jest.advanceTimersByTime(1000);
  for (const name of ['Open', 'Settings']) {
    fireEvent.press(screen.getByLabelText(name), { nativeEvent: { pageX: 30, pageY: 30 } });
    jest.advanceTimersByTime(50);
  }
  expect(press).not.toHaveBeenCalled();
  jest.useRealTimers();
});

test('a double tap on an answer presses nothing that lay below it', () => {
  jest.useFakeTimers();
  const press = jest.fn();
  render(
    <>
      <Touchable accessibilityLabel="Delete" onPress={press} />
      <Touchable accessibilityLabel="Allow" onPress={() => modalClosing('question')} />
    </>,
    { wrapper },
  );
  modalOpened('question');
  jest.advanceTimersByTime(1000);
  for (const name of ['Allow', 'Delete']) {
    fireEvent.press(screen.getByLabelText(name), { nativeEvent: { pageX: 30, pageY: 30 } });
    jest.advanceTimersByTime(50);
  }
  expect(press).not.toHaveBeenCalled();
  jest.useRealTimers();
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

test('elapsed time counts on whole seconds of its own start', () => {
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
