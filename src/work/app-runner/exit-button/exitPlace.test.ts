/*
 * Checks the geometry of the exit button and the reading of its stored places. Both fixtures go
 * through `exitLimits` with no screen edges, so the expected numbers follow from the button size
 * 48 and the margin 6 alone.
 */
import {
  EXIT_BUTTON_SIZE,
  EXIT_EDGE_MARGIN,
  EXIT_REST_DEFAULT,
  exitLimits,
  exitPoint,
  exitRestAt,
  exitRestsFrom,
} from './exitPlace';

const NO_EDGES = { top: 0, right: 0, bottom: 0, left: 0 };
const limitsOf = (w: number, h: number) => exitLimits({ w, h }, NO_EDGES, EXIT_BUTTON_SIZE, EXIT_EDGE_MARGIN);
/** The button can move from y = 6 to y = 406. */
const limits = limitsOf(400, 460);

// The button's centre decides the side: x = 176 gives 176 + 24 = 200, just the middle of a 400
// wide screen, so right. y = 382 is 24 short of 406, which still snaps.
test.each([
  ['in the middle', { x: 176, y: 206 }, { right: true, down: 0.5 }],
  ['just left of the middle', { x: 175, y: 206 }, { right: false, down: 0.5 }],
  ['near the top', { x: 300, y: 30 }, { right: true, down: 0 }],
  ['near the bottom', { x: 0, y: 382 }, { right: false, down: 1 }],
  ['beyond an edge', { x: -90, y: 900 }, { right: false, down: 1 }],
])('where a button dropped %s stays', (_, point, rest) => {
  expect(exitRestAt(point, limits, EXIT_BUTTON_SIZE)).toEqual(rest);
});

test('on a tiny screen, the button stays at the top left', () => {
  // 40 - 6 - 48 is negative, so both maxima are raised to 6 and the height is 0. The top snap
  // returns before anything is divided by it.
  const tight = limitsOf(40, 40);
  expect(exitRestAt({ x: 0, y: 99 }, tight, EXIT_BUTTON_SIZE).down).toBe(0);
  expect(exitPoint({ right: true, down: 1 }, tight)).toEqual({ x: 6, y: 6 });
});

test.each([
  [null, EXIT_REST_DEFAULT],
  ['{', EXIT_REST_DEFAULT],
  ['{"portrait":{"right":false,"down":2}}', { right: false, down: 1 }],
  ['{"portrait":{"right":false,"down":"1"}}', EXIT_REST_DEFAULT],
])('reads the stored positions %s', (stored, portrait) => {
  expect(exitRestsFrom(stored)).toEqual({ portrait, landscape: EXIT_REST_DEFAULT });
});
