import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { OpenedGuard } from './OpenedGuard';
import { redirectSystemPath } from './systemPaths';

const isGuarded = () => screen.toJSON() !== null;
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test('after a link has brought the app up, no tap is heard until the finger has rested', () => {
  jest.useFakeTimers();
  render(<OpenedGuard />);
  expect(isGuarded()).toBe(false);

  act(() => void redirectSystemPath({ path: 'duriv://', initial: false }));
  for (let taps = 0; taps < 5; taps += 1) {
    pass(300);
    expect(isGuarded()).toBe(true);
    fireEvent(screen.root, 'responderGrant');
  }
  pass(1000);
  expect(isGuarded()).toBe(false);
});
