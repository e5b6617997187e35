import { type KeyboardChange, NO_KEYBOARD_COVER, nextKeyboardCover } from './keyboardCover';

const UP = { height: 300, screenY: 544 };

test.each<[string, KeyboardChange[], number]>([
  ['comes up', ['willShow', 'didShow'], 300],
  ['goes away', ['willShow', 'willHide', 'didHide'], 0],
  ['goes away while it still came up', ['willShow', 'willHide', 'didShow'], 0],
  ['comes back while it still went away', ['willHide', 'willShow', 'didHide'], 300],
])('the keyboard %s', (_, changes, height) => {
  const last = changes.reduce(
    (cover, change) => nextKeyboardCover(cover, change, UP, 844),
    NO_KEYBOARD_COVER,
  );
  expect(last.height).toBe(height);
});
