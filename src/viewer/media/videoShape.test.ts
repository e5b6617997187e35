import { fullscreenPillTop } from './videoShape';

test.each([
  ['a wide clip on a tall page', [400, 800], [1920, 1080], 532.5],
  ['a wide clip on a wide page', [800, 400], [1920, 1080], null],
  ['an almost square clip', [400, 800], [1000, 950], null],
  ['a page without space below', [400, 420], [1920, 1080], null],
])('position of the full-screen button: %s', (_, [width = 0, height = 0], [w = 0, h = 0], top) => {
  expect(fullscreenPillTop({ width, height }, { width: w, height: h })).toBe(top);
});
