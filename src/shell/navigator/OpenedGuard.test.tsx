import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { getInitialURL } from 'expo-linking';
import { redirectSystemPath } from '../addresses/systemPaths';
import { OpenedGuard } from './OpenedGuard';

jest.mock('expo-linking', () => ({ ...jest.requireActual('expo-linking'), getInitialURL: jest.fn() }));

const LINK = 'duriv:///';
const isGuarded = () => screen.toJSON() !== null;
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test.each([
  ['started the app', LINK],
  ['brought it up', null],
])('after a link has %s, no tap is heard until the finger has rested', async (_, startedBy) => {
  jest.useFakeTimers();
  jest.mocked(getInitialURL).mockResolvedValue(startedBy);
  render(<OpenedGuard />);
  await act(async () => {});
  expect(isGuarded()).toBe(startedBy !== null);

  if (!startedBy) act(() => void redirectSystemPath({ path: LINK, initial: false }));
  for (let taps = 0; taps < 5; taps += 1) {
    pass(300);
    expect(isGuarded()).toBe(true);
    fireEvent(screen.root, 'responderGrant');
  }
  pass(1000);
  expect(isGuarded()).toBe(false);
});
