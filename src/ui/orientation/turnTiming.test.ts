import { settleDelay, turnMissed } from './turnTiming';

test.each([
  [300, true, 400],
  [900, true, 0],
  [300, false, 0],
])('%i ms after arriving (turn as a transition: %s) a page waits %i ms', (elapsed, asTransition, delay) =>
  expect(settleDelay(1000, 1000 + elapsed, asTransition)).toBe(delay),
);

test.each([
  ['landscape' as const, 390, 844, true],
  ['landscape' as const, 844, 390, false],
  ['portrait' as const, 844, 390, true],
  ['any' as const, 844, 390, false],
])('%s in a window of %i × %i is missed: %s', (wanted, width, height, missed) =>
  expect(turnMissed(wanted, { width, height })).toBe(missed),
);
