import { settleDelay, turnMissed } from './turnTiming';

test.each([
  [300, true, 400],
  [900, true, 0],
  [300, false, 0],
])(
  '%i ms after a page opened (turning as a transition: %s), it waits %i ms',
  (elapsed, asTransition, delay) => expect(settleDelay(1000, 1000 + elapsed, asTransition)).toBe(delay),
);

test.each([
  ['landscape' as const, 390, 844, true],
  ['landscape' as const, 844, 390, false],
  ['portrait' as const, 844, 390, true],
  ['any' as const, 844, 390, false],
])("%s isn't reached in a window of %i × %i: %s", (wanted, width, height, missed) =>
  expect(turnMissed(wanted, { width, height })).toBe(missed),
);
