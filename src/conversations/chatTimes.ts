import { parseTs, shortMonth, timestampMillis, twoDigits } from '@/lib/timestamps';

/** A message shows its time when the last shown one is at least this old. */
export const TIME_SEPARATOR_GAP_MS = 5 * 60_000;

const DAY_MS = 24 * 60 * 60_000;

const WEEKDAYS = {
  english: ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'],
  simplified: ['周日', '周一', '周二', '周三', '周四', '周五', '周六'],
  traditional: ['週日', '週一', '週二', '週三', '週四', '週五', '週六'],
};

/** `last` may be no time: then the gap counts as long enough. */
const isDue = (at: number, last: number) => !Number.isNaN(at) && !(at - last < TIME_SEPARATOR_GAP_MS);

/** Which entries show their time. Gaps count from the last time shown, not from the last entry. */
export const computeTimeFlags = (times: readonly unknown[]): boolean[] =>
  stickyTimeFlags(times.map((at) => ({ at })));

/**
 * The same for rows that come and go: a row that once showed its time keeps it, so that the transcript does
 * not jump. The caller keeps `shown` as long as it shows the conversation.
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

const midnight = (time: Date) => new Date(time.getFullYear(), time.getMonth(), time.getDate()).getTime();

const isChinese = (language: string) => /^zh/i.test(language);
const clockOf = (time: Date) => `${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}`;
/** How many calendar days of this device lie between then and now. */
// Rounded, because days on which the clocks change are not 24 hours long.
export const daysSince = (time: Date) => Math.round((midnight(new Date()) - midnight(time)) / DAY_MS);

/** A day on the calendar, with its year when that isn't this one. */
export function dayName(time: Date, language: string, beforeYear = ', '): string {
  const year = time.getFullYear() === new Date().getFullYear() ? null : time.getFullYear();
  return isChinese(language)
    ? `${year ? `${year}年` : ''}${time.getMonth() + 1}月${time.getDate()}日`
    : `${shortMonth(time)} ${time.getDate()}${year ? beforeYear + year : ''}`;
}

const dayAndClock = (time: Date, language: string, beforeYear?: string) =>
  `${dayName(time, language, beforeYear)}${isChinese(language) ? ' ' : ', '}${clockOf(time)}`;

/** When a message was written, as people say it. Languages other than Chinese share the English form. */
export function formatChatTime(value: unknown, language = 'zh'): string {
  const millis = timestampMillis(value);
  if (Number.isNaN(millis)) return '';
  const time = new Date(millis);
  const clock = clockOf(time);
  const daysAgo = daysSince(time);
  if (daysAgo <= 0) return clock;

  const chinese = isChinese(language);
  if (daysAgo === 1) return `${chinese ? '昨天' : 'Yesterday'} ${clock}`;
  if (daysAgo < 7) {
    const script = /TW|HK|MO|Hant/i.test(language) ? 'traditional' : 'simplified';
    return `${WEEKDAYS[chinese ? script : 'english'][time.getDay()]} ${clock}`;
  }
  return dayAndClock(time, language, ' ');
}

/** The same for search results, which always name the day. */
export function formatSearchTime(value: unknown, language = 'zh'): string {
  const time = parseTs(value);
  if (!time) return '';
  const daysAgo = daysSince(time);
  const [today, yesterday] = isChinese(language) ? ['今天', '昨天'] : ['Today', 'Yesterday'];
  if (daysAgo === 0) return `${today} ${clockOf(time)}`;
  if (daysAgo === 1) return `${yesterday} ${clockOf(time)}`;
  return dayAndClock(time, language);
}
