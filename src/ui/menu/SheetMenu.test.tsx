import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Dimensions } from 'react-native';
import { selectionAsync } from '@/platform/screen/haptics';
import { SheetMenu } from './SheetMenu';

jest.mock('@/platform/screen/haptics', () => ({ selectionAsync: jest.fn(async () => {}) }));
beforeEach(() => jest.clearAllMocks());

test.each([
  ['beside a button', { x: 20, y: 100, w: 40, h: 40 }],
  ['as a card', null],
])('a menu %s closes before its action runs, once for a double tap', (_, anchor) => {
  const steps: string[] = [];
  const items = [
    { label: 'Rename', onPress: () => steps.push('rename') },
    { label: 'Delete', onPress: () => steps.push('delete'), disabled: true },
  ];
  render(<SheetMenu visible items={items} anchor={anchor} onClose={() => steps.push('close')} />, {
    wrapper: OnPhone,
  });
  const rename = screen.getByRole('button', { name: 'Rename' });
  const tap = { nativeEvent: { pageX: anchor ? 100 : 200, pageY: 100 } };
  act(() => {
    fireEvent.press(rename, tap);
    fireEvent.press(rename, tap);
  });
  fireEvent.press(screen.getByRole('button', { name: 'Delete' }));
  expect(steps).toEqual(['close', 'rename']);
});

test('a menu becomes a card when the phone is folded, because its anchor has moved', () => {
  const before = Dimensions.get('window');
  const anchor = { x: before.width - 20, y: 100 };
  const items = [{ label: 'Delete', onPress: () => {} }];
  render(<SheetMenu visible items={items} anchor={anchor} caption="Lisbon" onClose={() => {}} />, {
    wrapper: OnPhone,
  });
  expect(screen.queryByRole('header', { name: 'Lisbon' })).toBeNull();
  act(() => Dimensions.set({ window: { ...before, width: 2 * before.width } }));
  screen.getByRole('header', { name: 'Lisbon' });
  act(() => Dimensions.set({ window: before }));
});

test.each([
  ['another choice', 'Dark', 1],
  ['the same choice', 'Light', 0],
])('choosing %s plays haptics or not: %#', (_, label, ticks) => {
  const items = [
    { label: 'Light', selected: true, onPress: () => {} },
    { label: 'Dark', selected: false, onPress: () => {} },
  ];
  render(<SheetMenu visible items={items} onClose={() => {}} />, { wrapper: OnPhone });
  fireEvent.press(screen.getByRole('radio', { name: label, checked: ticks === 0 }));
  expect(selectionAsync).toHaveBeenCalledTimes(ticks);
});

test('an item that needs a second press ignores a double tap, and asks again after a while', () => {
  jest.useFakeTimers();
  const remove = jest.fn();
  const items = [{ label: 'Remove', confirmLabel: 'Really remove', onPress: remove }];
  render(<SheetMenu visible items={items} onClose={() => {}} />, { wrapper: OnPhone });
  const press = (name: string) =>
    fireEvent.press(screen.getByRole('button', { name }), { nativeEvent: { pageX: 300, pageY: 100 } });

  press('Remove');
  press('Really remove');
  act(() => jest.advanceTimersByTime(5000));
  press('Remove');
  expect(remove).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(1000));
  press('Really remove');
  expect(remove).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
