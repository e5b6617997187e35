import { type RowRange, rowTops, withRowsAhead, withSeenRows } from './rowRange';

const VIEW = 800;

/** Scrolls through 300 rows and lets the list draw with each frame, as long as it wants to. */
function scrollThrough(height: number, way: 'down' | 'up') {
  const tops = rowTops(Array<number>(300).fill(height));
  const offsets = Array.from({ length: (300 * height - VIEW) / 50 }, (_, step) => step * 50);
  if (way === 'up') offsets.reverse();
  let range: RowRange = withSeenRows({ first: 0, end: 0 }, tops, { top: offsets[0] ?? 0, height: VIEW });
  let [drawings, unseen, most] = [0, 0, 0];
  for (const top of offsets) {
    const sight = { top, height: VIEW };
    if (withSeenRows(range, tops, sight) !== range) unseen += 1;
    for (let next = withRowsAhead(range, tops, sight); next !== range; ) {
      range = next;
      drawings += 1;
      next = withRowsAhead(range, tops, sight);
    }
    most = Math.max(most, (range.end - range.first) * height);
  }
  return { drawings, unseen, most };
}

test.each([
  ['short rows', 60, 'down'],
  ['short rows', 60, 'up'],
  ['usual rows', 150, 'down'],
  ['usual rows', 150, 'up'],
] as const)('a list of %s (%i px) draws several rows at once, always ahead: %s', (_, height, way) => {
  const { drawings, unseen, most } = scrollThrough(height, way);
  expect(unseen).toBe(0);
  expect(drawings).toBeLessThan(300 / 3);
  expect(most).toBeLessThan(9 * VIEW);
});
