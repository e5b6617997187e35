import { chatWindowStart } from './rowWindow';

const ids = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => `${from + index}`);

test.each([
  ['opens with the newest', ids(0, 100), [], 6, 94, false],
  ['grows upwards', ids(0, 100), ids(94, 100), 26, 74, true],
  ['keeps its first row when others come in below', ids(0, 102), ids(94, 100), 6, 94, false],
  ['keeps its first row when others come in above', ids(0, 100), ids(2, 8), 6, 2, false],
  ['finds its place when the first row was replaced', ids(0, 100), ['local', ...ids(95, 100)], 5, 95, false],
  ['starts over when all it knew is gone', ids(0, 100), ['a', 'b'], 20, 80, false],
])('the window %s', (_, all, anchor, count, start, hasOlderRowsNow) => {
  expect(chatWindowStart(all, anchor, count)).toMatchObject({ start, hasOlderRowsNow });
});
