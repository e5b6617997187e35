import { Dimensions, Keyboard } from 'react-native';
import { keyboard } from './keyboard';

const SCREEN = 800;

/** Android's reports for a keyboard of 300 points that includes a navigation bar of 24 points. */
test.each([
  ['the whole screen', { height: SCREEN, metrics: { height: 276, screenY: 500 } }, 500],
  ['its upper half', { height: 400, metrics: { height: 0, screenY: 400 } }, 400],
  [
    'its lower half, which the system has moved up',
    { height: 400, metrics: { height: 100, screenY: 500 } },
    300,
  ],
])("the keyboard's position is right for an app that has %s", (_, { height, metrics }, top) => {
  jest.spyOn(Dimensions, 'get').mockReturnValue({ width: 360, height, scale: 1, fontScale: 1 });
  jest.spyOn(Keyboard, 'metrics').mockReturnValue({ screenX: 0, width: 360, ...metrics });
  expect(keyboard.frame()?.screenY).toBe(top);
});
