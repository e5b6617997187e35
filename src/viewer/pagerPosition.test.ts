import { nearestPage, settledPage } from './pagerPosition';

test.each([
  ['at rest', 780, 2, 2],
  ['almost at rest', 779.4, 2, 2],
  ['between two pages', 500, 1, null],
  ['pulled beyond the first', -40, 0, 0],
  ['pulled beyond the last', 1950, 3, 3],
])('nearest and settled page: %s', (_, offset, nearest, settled) => {
  expect(nearestPage(offset, 390, 4)).toBe(nearest);
  expect(settledPage(offset, 390, 4)).toBe(settled);
});
