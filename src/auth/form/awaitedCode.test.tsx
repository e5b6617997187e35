/*
 * Checks when a reopened form gets its awaited request back. Closing while the app is active
 * forgets it; closing in the background keeps it.
 */
import { setAppPhase } from '@test/platform/system/appState';
import { act, renderHook } from '@testing-library/react-native';
import { text } from '@/lib/readers';
import { useAwaitedCode } from './awaitedCode';

jest.mock('@/platform/system/appState', () => jest.requireActual('@test/platform/system/appState'));
jest.mock('@/platform/storage/keyValueStorage', () =>
  jest.requireActual('@test/platform/storage/keyValueStorage'),
);

test.each([
  ['its user has left, also before the answer', null, 'active'],
  ['Android has closed behind another app', 'anna@example.com', 'background'],
] as const)('a form that %s goes on with: %s', async (_, expected, phase) => {
  const openForm = () => renderHook(() => useAwaitedCode('reset', text));
  const { result, unmount } = openForm();
  act(() => result.current[1]('anna@example.com'));
  setAppPhase(phase);
  unmount();
  // Plays an answer that arrives after the form has closed. It must not bring back a request that
  // the user has left.
  result.current[1]('anna@example.com');
  setAppPhase('active');
  const reopened = openForm();
  // Lets the pending read of the storage finish, so that the restored request is rendered.
  await act(async () => {});
  expect(reopened.result.current[0]).toBe(expected);
});
