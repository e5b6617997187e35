/** Rows that are drawn: from `first` up to, but not including, `end`. */
export type RowRange = { readonly first: number; readonly end: number };
/** The part of the content that is seen. */
export type Sight = { readonly top: number; readonly height: number };

/** Drawn ahead on either side, in heights of the view, and so many rows a frame. */
const AHEAD_VIEWS = 2;
const ROWS_A_FRAME = 4;
/** Drawn at first, at the end of the list, and at most when many come in below. */
const ROWS_AT_ONCE = 20;

/** Where each row begins, and last where the whole ends. */
export function rowTops(heights: readonly number[]): readonly number[] {
  const tops = [0];
  let top = 0;
  for (const height of heights) {
    top += height;
    tops.push(top);
  }
  return tops;
}

/** The row at a height; beyond the ends the nearest one. */
function rowAt(tops: readonly number[], y: number): number {
  let [low, high] = [0, Math.max(0, tops.length - 2)];
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if ((tops[middle] ?? 0) <= y) low = middle;
    else high = middle - 1;
  }
  return low;
}

const around = (tops: readonly number[], { top, height }: Sight, views: number): RowRange => ({
  first: rowAt(tops, top - views * height),
  end: Math.min(tops.length - 1, rowAt(tops, top + (1 + views) * height) + 1),
});

/** With every row that is seen; the same range when it has them. */
export function withSeenRows(now: RowRange, tops: readonly number[], sight: Sight): RowRange {
  const seen = around(tops, sight, 0);
  if (now.first <= seen.first && now.end >= seen.end) return now;
  const isFar = now.end <= seen.first || now.first >= seen.end;
  return isFar ? seen : { first: Math.min(now.first, seen.first), end: Math.max(now.end, seen.end) };
}

/**
 * With a few rows more in the direction that lacks them, or without those that have gone far out of sight. Each new
 * range costs a layout of the page: it brings several rows, and takes away others with the same step.
 */
export function withRowsAhead(now: RowRange, tops: readonly number[], sight: Sight): RowRange {
  const ahead = around(tops, sight, AHEAD_VIEWS);
  const kept = around(tops, sight, AHEAD_VIEWS + 1);
  const first = Math.max(now.first, kept.first);
  const end = Math.min(now.end, kept.end);
  if (now.first > ahead.first) return { first: Math.max(kept.first, now.first - ROWS_A_FRAME), end };
  if (now.end < ahead.end) return { first, end: Math.min(kept.end, now.end + ROWS_A_FRAME) };
  const far = around(tops, sight, AHEAD_VIEWS + 2);
  return now.first < far.first || now.end > far.end ? { first, end } : now;
}

/** The same rows after others came in or went. */
export function movedRange(range: RowRange, before: readonly string[], after: readonly string[]): RowRange {
  for (let place = range.first; place < range.end; place += 1) {
    const key = before[place] ?? '';
    const first = after[place] === key ? place : after.indexOf(key);
    if (first < 0) continue;
    const added = range.end === before.length ? ROWS_AT_ONCE : 0;
    return { first, end: Math.min(after.length, first + range.end - place + added) };
  }
  return { first: Math.max(0, after.length - ROWS_AT_ONCE), end: after.length };
}
