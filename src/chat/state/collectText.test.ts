import { flushDelay } from './collectText';

test.each([
  [1500, 0, 0],
  [7000, 0, 100],
  [200_000, 0, 300],
  [7000, 50, 150],
  [1500, 400, 1000],
])('pieces of a reply of %d characters, drawn in %d ms, show every %d ms', (length, cost, delay) => {
  expect(flushDelay(length, cost)).toBe(delay);
});
