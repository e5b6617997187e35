const SETTLED = 1;

/** The page on which a pager has come to rest; null while it is between two. */
export function settledPage(offset: number, width: number, count: number): number | null {
  const nearest = Math.round(offset / Math.max(1, width));
  const page = Math.min(count - 1, Math.max(0, nearest));
  const isBeyond = nearest !== page;
  return isBeyond || Math.abs(page * width - offset) <= SETTLED ? page : null;
}
