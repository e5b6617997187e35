import { dayName, daysSince, nearDay, weekdayName, withClock } from '@/i18n/days';
import type { UiLanguage } from '@/i18n/languages';
import { clockOf } from '@/i18n/localClock';
import { parseTs, timestampMillis } from '@/lib/timestamps';
import { upperFirst } from '@/lib/upperFirst';

/** A message shows its time if the last time shown is at least this much older. */
export const TIME_SEPARATOR_GAP_MS = 5 * 60_000;

/** If `last` isn't a valid time, the gap counts as long enough. */
const isDue = (at: number, last: number) => !Number.isNaN(at) && !(at - last < TIME_SEPARATOR_GAP_MS);

/** Which messages show their time. Gaps are counted from the last time shown, not from the last message. */
export const computeTimeFlags = (times: readonly unknown[]): boolean[] =>
  stickyTimeFlags(times.map((at) => ({ at })));

/**
 * The same for a list that changes: a row keeps its time once shown, so that the transcript doesn't jump. The caller
 * keeps `shown` while the conversation is open.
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

export const dayAndClock = (time: Date, language: UiLanguage, now?: Date) =>
  withClock(dayName(time, language, now), clockOf(time), language);

/** The time of a message in words, such as "Yesterday 14:05". */
export function formatChatTime(value: unknown, language: UiLanguage): string {
  const millis = timestampMillis(value);
  if (Number.isNaN(millis)) return '';
  const time = new Date(millis);
  const daysAgo = daysSince(time);
  if (daysAgo <= 0) return clockOf(time);
  if (daysAgo < 7) {
    return `${upperFirst(nearDay(-daysAgo, language) ?? weekdayName(time, language))} ${clockOf(time)}`;
  }
  const date = dayAndClock(time, language);
  return language === 'en' ? date.replace(/, (?=\d{4})/, ' ') : date;
}

/** The same for search results, which always name the day. */
export function formatSearchTime(value: unknown, language: UiLanguage): string {
  const time = parseTs(value);
  if (!time) return '';
  const daysAgo = daysSince(time);
  const near = daysAgo >= 0 ? nearDay(-daysAgo, language) : null;
  return near ? `${upperFirst(near)} ${clockOf(time)}` : dayAndClock(time, language);
}
