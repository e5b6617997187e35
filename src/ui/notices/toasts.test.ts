import { setAppPhase } from '@test/platform/system/appState';
import { setConnectionMonitor } from './connectionMonitor';
import { createToasts } from './toasts';

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  setConnectionMonitor({ noteRequestFailure: () => {}, networkErrorIsNoise: () => false });
});

const shownText = (toasts: ReturnType<typeof createToasts>) => {
  const toast = toasts.current.get();
  return toast && !toast.isFadingOut ? toast.text : null;
};

test.each([
  ['success', 2400],
  ['info', 2400],
  ['error', 3800],
] as const)('%s shows for %i ms, then fades and goes', (kind, time) => {
  const toasts = createToasts();
  toasts.show('Saved', kind);
  jest.advanceTimersByTime(time - 1);
  expect(shownText(toasts)).toBe('Saved');
  jest.advanceTimersByTime(1);
  expect(shownText(toasts)).toBeNull();
  jest.advanceTimersByTime(180);
  expect(toasts.current.get()).toBeNull();
});

test('repeating a toast only restarts its time', () => {
  const toasts = createToasts();
  toasts.error('Too many members');
  const first = toasts.current.get();
  jest.advanceTimersByTime(3000);
  toasts.error('Too many members');
  jest.advanceTimersByTime(3000);
  expect(toasts.current.get()).toBe(first);
});

test('a toast that appears while the last one fades out stays', () => {
  const toasts = createToasts();
  toasts.info('One');
  toasts.hide();
  jest.advanceTimersByTime(100);
  toasts.info('One');
  jest.advanceTimersByTime(2000);
  expect(shownText(toasts)).toBe('One');
});

test('what fails while the user is in another app is shown for its whole time afterwards', () => {
  const toasts = createToasts();
  setAppPhase('background');
  toasts.error('Too many members');
  jest.advanceTimersByTime(60_000);
  setAppPhase('active');
  jest.advanceTimersByTime(3799);
  expect(shownText(toasts)).toBe('Too many members');
  jest.advanceTimersByTime(1);
  expect(shownText(toasts)).toBeNull();
});

test.each([
  ['hidden while the network settles', true, undefined, 'Saved'],
  ['replaced by what failed while the network settles', true, 'Failed to delete', 'Failed to delete'],
  ['shown otherwise', false, 'Failed to delete', 'Connection interrupted. Please try again.'],
])('a network error is %s, and the connection is checked', (_, noise, undone, expected) => {
  const noteRequestFailure = jest.fn();
  setConnectionMonitor({ noteRequestFailure, networkErrorIsNoise: () => noise });
  const toasts = createToasts();
  toasts.success('Saved');
  toasts.error({ status: 0, message: 'Request timed out' }, undone);
  expect(shownText(toasts)).toBe(expected);
  expect(noteRequestFailure).toHaveBeenCalledTimes(1);
});

test('technical errors become readable', () => {
  const toasts = createToasts();
  toasts.error(new Error('TypeError: undefined is not a function\n    at send (chat.ts:12)'));
  expect(shownText(toasts)).toBe('Something went wrong. Please try again.');
});
