import { timestampMillis } from '@/lib/timestamps';

/** A message shows its time if at least this much has passed since the last time shown. */
export const TIME_SEPARATOR_GAP_MS = 5 * 60_000;

const isDue = (at: number, last: number) => !Number.isNaN(at) && !(at - last < TIME_SEPARATOR_GAP_MS);

/** Gaps are counted from the last time shown, not from the last message. */
export const computeTimeFlags = (times: readonly unknown[]): boolean[] =>
  stickyTimeFlags(times.map((at) => ({ at })));

/**
 * A row keeps its time once shown, so that the transcript doesn't jump. The caller keeps `shown` while the
 * conversation is open.
 */
export function stickyTimeFlags(
  rows: readonly ({ id?: string; at?: unknown } | null | undefined)[],
  shown: Set<string> = new Set(),
): boolean[] {
  let last = Number.NaN;
  return rows.map((row) => {
    const at = timestampMillis(row?.at);
    if (Number.isNaN(at)) return false;
    const shows = isDue(at, last) || (row?.id ? shown.has(row.id) : false);
    if (!shows) return false;
    if (row?.id) shown.add(row.id);
    last = at;
    return true;
  });
}
