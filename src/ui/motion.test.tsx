import { act, render } from '@testing-library/react-native';
import { Freeze } from 'react-freeze';
import { Animated } from 'react-native';
import { useLoop } from './motion';

const mockMotions = { startAnimatingNode: jest.fn(), stopAnimation: jest.fn() };
jest.mock('react-native/Libraries/Animated/NativeAnimatedModule', () => ({
  __esModule: true,
  default: new Proxy({}, { get: (_, name) => Reflect.get(mockMotions, name) ?? (() => {}) }),
}));

function Mark() {
  return <Animated.View style={{ opacity: useLoop(1000) }} />;
}

test('a loop pauses while its page is frozen', async () => {
  const page = (isFrozen: boolean) => (
    <Freeze freeze={isFrozen}>
      <Mark />
    </Freeze>
  );
  const { rerender } = render(page(false));
  expect(mockMotions.startAnimatingNode).toHaveBeenCalledTimes(1);
  await act(async () => rerender(page(true)));
  expect(mockMotions.stopAnimation).toHaveBeenCalledTimes(1);
  await act(async () => rerender(page(false)));
  expect(mockMotions.startAnimatingNode).toHaveBeenCalledTimes(2);
});
