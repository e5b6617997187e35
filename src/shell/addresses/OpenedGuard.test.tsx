import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { OpenedGuard } from './OpenedGuard';
import { redirectSystemPath } from './systemPaths';

const isGuarded = () => screen.toJSON() !== null;
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test.each([true, false])(
  'after a link has brought the app up (first: %s), no tap is heard until the finger has rested',
  (initial) => {
    jest.useFakeTimers();
    render(<OpenedGuard />);
    if (!initial) pass(1000);
    expect(isGuarded()).toBe(initial);

    act(() => void redirectSystemPath({ path: 'duriv://', initial }));
    for (let taps = 0; taps < 5; taps += 1) {
      pass(300);
      expect(isGuarded()).toBe(true);
      fireEvent(screen.root, 'responderGrant');
    }
    pass(1000);
    expect(isGuarded()).toBe(false);
  },
);
