import { timestampMillis } from '@/lib/timestamps';

/** A message shows its time if at least this much has passed since the last time shown. */
export const TIME_SEPARATOR_GAP_MS = 5 * 60_000;

/** `lastShown` is NaN before the first time. */
const isDue = (at: number, lastShown: number) =>
  Number.isNaN(lastShown) || at - lastShown >= TIME_SEPARATOR_GAP_MS;

/**
 * For each message: whether the transcript shows a time above it. Gaps are counted from the last time shown, not
 * from the last message.
 */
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
  let lastShown = Number.NaN;
  return rows.map((row) => {
    const at = timestampMillis(row?.at);
    if (Number.isNaN(at)) return false;
    const isShown = isDue(at, lastShown) || (row?.id ? shown.has(row.id) : false);
    if (!isShown) return false;
    if (row?.id) shown.add(row.id);
    lastShown = at;
    return true;
  });
}
