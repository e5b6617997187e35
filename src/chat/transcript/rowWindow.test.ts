import { chatWindowStart } from './rowWindow';

const ids = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => `${from + index}`);

test.each([
  ['starts with the newest rows', ids(0, 100), [], 6, 94, false],
  ['grows towards older rows', ids(0, 100), ids(94, 100), 26, 74, true],
  ['keeps its first row when new rows are added', ids(0, 102), ids(94, 100), 6, 94, false],
  ['keeps its first row when older rows are loaded', ids(0, 100), ids(2, 8), 6, 2, false],
  ['keeps its start when the first row was replaced', ids(0, 100), ['local', ...ids(95, 100)], 5, 95, false],
  ['starts again with the newest rows when all its rows are gone', ids(0, 100), ['a', 'b'], 20, 80, false],
])('the window %s', (_, all, anchor, count, start, hasOlderRowsNow) => {
  expect(chatWindowStart(all, anchor, count)).toMatchObject({ start, hasOlderRowsNow });
});
