import { Dimensions, Keyboard } from 'react-native';
import { keyboard } from './keyboard';

const SCREEN = 800;

/** Android's reports for a keyboard of 300 points that includes a navigation bar of 24 points. */
test.each([
  ['the whole screen', { height: SCREEN, told: { height: 276, screenY: 500 } }, 500],
  ['its upper half', { height: 400, told: { height: 0, screenY: 400 } }, 400],
  [
    'its lower half, which the system has moved up',
    { height: 400, told: { height: 100, screenY: 500 } },
    300,
  ],
])('an app that has %s keeps clear of the keyboard', (_, { height, told }, top) => {
  jest.spyOn(Dimensions, 'get').mockReturnValue({ width: 360, height, scale: 1, fontScale: 1 });
  jest.spyOn(Keyboard, 'metrics').mockReturnValue({ screenX: 0, width: 360, ...told });
  expect(keyboard.frame()?.screenY).toBe(top);
});
