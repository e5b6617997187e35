/** In points. */
const SETTLED_TOLERANCE = 1;

export const nearestPage = (offset: number, width: number, count: number): number =>
  Math.min(count - 1, Math.max(0, Math.round(offset / Math.max(1, width))));

/** Null while the pager is moving. */
export function settledPage(offset: number, width: number, count: number): number | null {
  const page = nearestPage(offset, width, count);
  const isBeyond = offset < 0 || offset > (count - 1) * width;
  return isBeyond || Math.abs(page * width - offset) <= SETTLED_TOLERANCE ? page : null;
}
