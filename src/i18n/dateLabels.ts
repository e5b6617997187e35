/*
 * Turns times into the short labels of the app, from "just now" to a full date. An unreadable or
 * missing time gives an empty label. Chats and search results count calendar days, `agoLabel` and
 * `postTime` count elapsed minutes, and `relTime` combines both, so the same moment can be
 * "yesterday" in one place and some hours ago in another. Older times mostly end in `dayName`,
 * with the clock added where it matters.
 */
import { parseTs, timestampMillis } from '@/lib/timestamps';
import { upperFirst } from '@/lib/upperFirst';
import { CLOCK, type DateFields, dateFormatter, MONTH_AND_DAY } from './dateFormatters';
import { dayName, daysSince, relativeDayName, weekdayName, withClock } from './days';
import { inlineCopy, inlineFmt } from './inlineCopy';
import { copyLang, type UiLanguage } from './languages';
import { calendarDay, clockOf } from './localClock';
import { getUiLanguage, type Translate } from './translation';

const MINUTE_MS = 60_000;
const MINUTES_PER_HOUR = 60;
const MINUTES_PER_DAY = 24 * MINUTES_PER_HOUR;

const dayAndClock = (time: Date, language: UiLanguage, now?: Date) =>
  withClock(dayName(time, language, now), clockOf(time), language);

/** For messages: "14:03", "Yesterday 14:03", "Thu 14:03", then the date. */
export function formatChatTime(value: unknown, language: UiLanguage): string {
  const millis = timestampMillis(value);
  if (Number.isNaN(millis)) return '';
  const time = new Date(millis);
  const daysAgo = daysSince(time);
  // Negative for coming days, which therefore show just the clock as well.
  if (daysAgo <= 0) return clockOf(time);
  // Seven days ago has the same weekday as today and would be ambiguous, so the date starts there.
  if (daysAgo < 7) {
    // The offset is negated because `relativeDayName` counts forward: yesterday is -1. It returns
    // null for a day without a word of its own, and then the weekday is used.
    return `${upperFirst(relativeDayName(-daysAgo, language) ?? weekdayName(time, language))} ${clockOf(time)}`;
  }
  // In English, the pattern asks for four digits after the comma, so "Dec 5, 2023, 09:05" loses
  // only the comma before the year.
  const date = dayAndClock(time, language);
  // "Dec 30 2025, 14:03" in place of "Dec 30, 2025, 14:03".
  return language === 'en' ? date.replace(/, (?=\d{4})/, ' ') : date;
}

/** For search results: "Today 14:03", "Yesterday 14:03", then the date. */
export function formatSearchTime(value: unknown, language: UiLanguage): string {
  const time = parseTs(value);
  if (!time) return '';
  const daysAgo = daysSince(time);
  // Unlike in chats, a coming day gets no word here and shows its date.
  const dayWord = daysAgo >= 0 ? relativeDayName(-daysAgo, language) : null;
  return dayWord ? `${upperFirst(dayWord)} ${clockOf(time)}` : dayAndClock(time, language);
}

/**
 * Kept outside the function because formatters are cached per object; a new object in each call
 * would miss the cache.
 */
const DAY_AND_CLOCK: DateFields = { ...MONTH_AND_DAY, ...CLOCK };

/** "Dec 30, 14:03", always without the year. */
export function dayAndClockLabel(timestamp: unknown, language: UiLanguage): string {
  const time = parseTs(timestamp);
  return (time && dateFormatter(language, DAY_AND_CLOCK)?.format(time)) ?? '';
}

/** Keeps "5 min" on one line. */
const withoutBreakAfterNumber = (text: string) => text.replace(/(\d) /g, '$1\u00a0');

/** For projects and computers: "5 min ago", "yesterday", then the date. Empty if the time is unreadable. */
export function agoLabel(timestamp: unknown, t: Translate): string {
  const date = parseTs(timestamp);
  if (!date) return '';
  // Rounded down, so 59 seconds give 0. A time in the future is negative and also ends as "just
  // now".
  const minutes = Math.floor((Date.now() - date.getTime()) / MINUTE_MS);
  if (minutes < 1) return t('format.justNow');
  if (minutes < MINUTES_PER_HOUR) return withoutBreakAfterNumber(t('format.minutesAgo', { count: minutes }));
  if (minutes < MINUTES_PER_DAY)
    return withoutBreakAfterNumber(t('format.hoursAgo', { count: Math.floor(minutes / MINUTES_PER_HOUR) }));
  // Elapsed time, not the calendar: at noon, 12:01 two dates earlier is 47 h 59 min ago and still
  // "yesterday".
  if (minutes < 2 * MINUTES_PER_DAY) return t('format.yesterday');
  return dayName(date, getUiLanguage());
}

export function lastUsedLabel(timestamp: unknown, t: Translate): string {
  const time = agoLabel(timestamp, t);
  // An empty time is returned as it is, so that no "Last used" stands alone.
  return time && t('logins.lastUsed', { time });
}

const SHORT_AGO = inlineCopy({
  en: {
    now: 'Just now',
    minutes: (count: number) => inlineFmt('{{0}}m ago', [count]),
    hours: (count: number) => inlineFmt('{{0}}h ago', [count]),
    yesterday: 'Yesterday',
  },
  'zh-CN': {
    now: '刚刚',
    minutes: (count: number) => `${count} 分钟前`,
    hours: (count: number) => `${count} 小时前`,
    yesterday: '昨天',
  },
  'zh-TW': {
    now: '剛剛',
    minutes: (count: number) => `${count} 分鐘前`,
    hours: (count: number) => `${count} 小時前`,
    yesterday: '昨天',
  },
});

/** For files and apps: "5m ago", "Yesterday", then the date. Empty without a time. */
export function relTime(time: number, language: UiLanguage): string {
  // 0 means that there is no time, and NaN is caught here too.
  if (!time) return '';
  const words = SHORT_AGO[copyLang(language)];
  const minutes = Math.floor((Date.now() - time) / MINUTE_MS);
  if (minutes < 1) return words.now;
  if (minutes < MINUTES_PER_HOUR) return words.minutes(minutes);
  const date = new Date(time);
  // From one hour on, the calendar decides: at 09:00, 23:00 of the evening before is "Yesterday"
  // and not "10h ago". Below an hour, minutes are shown even across midnight.
  const days = daysSince(date);
  if (days <= 0) return words.hours(Math.floor(minutes / MINUTES_PER_HOUR));
  return days === 1 ? words.yesterday : dayName(date, language);
}

/**
 * The caller's translations. `{n}` in the last two is replaced by the number.
 */
type AgoWords = Readonly<Record<'justNow' | 'minutesAgo' | 'hoursAgo', string>>;

/** For posts and comments: "5 min ago", "3 h ago", then "12-30" or "2025-12-30", or the date in words. */
export function postTime(time: string | null | undefined, strings: AgoWords, now = new Date()): string {
  const at = parseTs(time);
  if (!at) return '';
  const minutes = Math.floor((now.getTime() - at.getTime()) / MINUTE_MS);
  if (minutes < 1) return strings.justNow;
  if (minutes < MINUTES_PER_HOUR) return strings.minutesAgo.replace('{n}', String(minutes));
  // Hours are shown for a full 24 hours, also if midnight lies between.
  if (minutes < MINUTES_PER_DAY)
    return strings.hoursAgo.replace('{n}', String(Math.floor(minutes / MINUTES_PER_HOUR)));
  const language = getUiLanguage();
  const writesDatesInDigits = language === 'en' || language.startsWith('zh');
  if (!writesDatesInDigits) return dayName(at, language, now);
  const day = calendarDay(at);
  // Only the length of '2026-' matters, which is that of a year with its hyphen. If `now` is in
  // 2026, "2026-12-30" is cut to "12-30", while "2025-12-30" stays whole.
  const year = calendarDay(now).slice(0, '2026-'.length);
  return day.startsWith(year) ? day.slice(year.length) : day;
}

/** "Dec 30, 14:03", with the year if it isn't this one. */
export function postDate(time: string | null | undefined, language: UiLanguage, now = new Date()): string {
  const at = parseTs(time);
  return at ? dayAndClock(at, language, now) : '';
}
