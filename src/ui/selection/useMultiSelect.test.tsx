/*
 * Walks one hook instance through a whole selection, so each step starts from the rows that the
 * step before left picked.
 */
import { pressBackButton } from '@test/platform/screen/backButton';
import { act, renderHook } from '@testing-library/react-native';
import { useMultiSelect } from './useMultiSelect';

jest.mock('@/platform/screen/backButton', () => jest.requireActual('@test/platform/screen/backButton'));

test('rows are selected one by one or all at once, and Back ends a visible selection', () => {
  const { result, rerender } = renderHook(useMultiSelect, { initialProps: true });
  const after = (change: () => void) => {
    act(change);
    return [...result.current.picked].join(' ');
  };
  // Taken once and used throughout: the operations keep their identity and update from the current
  // state.
  const { start, toggle, pickAll } = result.current;
  expect(after(() => start('a'))).toBe('a');
  expect(after(() => toggle('gone'))).toBe('a gone');
  expect(after(() => pickAll(['a', 'b']))).toBe('a b');
  expect(after(() => pickAll(['a', 'b']))).toBe('');
  expect(after(() => pickAll([]))).toBe('');
  // Clearing the last row doesn't end selection mode.
  expect(result.current.selecting).toBe(true);

  expect(after(() => toggle('b'))).toBe('b');
  // Covered by another page, the selection must leave the back button alone.
  rerender(false);
  expect(pressBackButton()).toBe(false);
  expect(result.current.selecting).toBe(true);

  rerender(true);
  expect(after(() => expect(pressBackButton()).toBe(true))).toBe('');
  expect(result.current.selecting).toBe(false);
  expect(pressBackButton()).toBe(false);
});
