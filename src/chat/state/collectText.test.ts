import { flushDelay } from './collectText';

test.each([
  [1500, 0, 0],
  [7000, 0, 100],
  [200_000, 0, 300],
  [7000, 50, 150],
  [1500, 400, 1000],
])('a reply of %d characters that takes %d ms to render is updated every %d ms', (length, cost, delay) => {
  expect(flushDelay(length, cost)).toBe(delay);
});
