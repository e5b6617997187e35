import { upperFirst } from '@/lib/upperFirst';
import { type DateFields, dateFormatter, MONTH_AND_DAY, WHOLE_DATE } from './dateFormatters';
import type { UiLanguage } from './languages';
import { inLocalTimeZone } from './localClock';

const DAY_MS = 24 * 60 * 60_000;

/** Written by hand, because Hermes has no `Intl.RelativeTimeFormat`. */
const NEAR_DAYS: Readonly<Record<UiLanguage, readonly [string, string, string]>> = {
  en: ['yesterday', 'today', 'tomorrow'],
  'zh-CN': ['昨天', '今天', '明天'],
  'zh-TW': ['昨天', '今天', '明天'],
  ja: ['昨日', '今日', '明日'],
  ko: ['어제', '오늘', '내일'],
  es: ['ayer', 'hoy', 'mañana'],
  'pt-BR': ['ontem', 'hoje', 'amanhã'],
  id: ['kemarin', 'hari ini', 'besok'],
  vi: ['hôm qua', 'hôm nay', 'ngày mai'],
};

/** "yesterday" for -1, "today" for 0, "tomorrow" for 1; null for all others. */
export const relativeDayName = (daysAhead: number, language: UiLanguage): string | null =>
  NEAR_DAYS[language][daysAhead + 1] ?? null;

function midnight(time: Date) {
  const local = inLocalTimeZone(time);
  return new Date(local.getFullYear(), local.getMonth(), local.getDate()).getTime();
}

// Rounded, because days with a clock change aren't 24 hours long.
export const daysSince = (time: Date) => Math.round((midnight(new Date()) - midnight(time)) / DAY_MS);

/** "Dec 30", with the year if it isn't this one. */
export function dayName(time: Date, language: UiLanguage, now = new Date()): string {
  const isThisYear = inLocalTimeZone(time).getFullYear() === inLocalTimeZone(now).getFullYear();
  const fields = isThisYear ? MONTH_AND_DAY : WHOLE_DATE;
  return dateFormatter(language, fields)?.format(time) ?? '';
}

/** "Dec 30, 14:03". */
export const withClock = (day: string, clock: string, language: UiLanguage): string =>
  `${day}${/^(zh|ja|ko)/.test(language) ? ' ' : ', '}${clock}`;

const SHORT_WEEKDAY: DateFields = { weekday: 'short' };
const LONG_WEEKDAY: DateFields = { weekday: 'long' };

export function weekdayName(time: Date, language: UiLanguage): string {
  const isShort = language === 'en' || language.startsWith('zh');
  return upperFirst(dateFormatter(language, isShort ? SHORT_WEEKDAY : LONG_WEEKDAY)?.format(time) ?? '');
}
