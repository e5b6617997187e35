import { settleDelay, turnMissed, turnOver } from './turnTiming';

test.each([
  [300, true, 400],
  [900, true, 0],
  [300, false, 0],
])('%i ms after arriving (turn as a transition: %s) a page waits %i ms', (elapsed, asTransition, delay) =>
  expect(settleDelay(1000, 1000 + elapsed, asTransition)).toBe(delay),
);

test.each([
  [500, true, false, true],
  [500, false, false, false],
  [700, false, true, true],
  [700, false, false, false],
  [1200, false, false, true],
])('after %i ms (seen: %s, settled: %s) the turn is over: %s', (elapsed, seen, settled, over) =>
  expect(turnOver(0, elapsed, seen, settled)).toBe(over),
);

test.each([
  ['landscape' as const, 390, 844, true],
  ['landscape' as const, 844, 390, false],
  ['portrait' as const, 844, 390, true],
  ['any' as const, 844, 390, false],
])('%s in a window of %i × %i is missed: %s', (wanted, width, height, missed) =>
  expect(turnMissed(wanted, { width, height })).toBe(missed),
);
