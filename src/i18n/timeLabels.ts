import { parseTs, shortMonth } from '@/lib/timestamps';
import { copyLang, type UiLanguage } from './languages';
import type { Translate } from './translation';

const MINUTE_MS = 60_000;
const HOUR = 60;
const DAY = 24 * HOUR;

/** How long something took or has been running: "1h 2m", "2m 5s". */
export function formatElapsed(elapsed: number | null | undefined, language: string): string {
  const total = Math.max(0, Math.floor(elapsed || 0));
  const [hours, minutes, seconds] = [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60];

  const tag = language.toLowerCase();
  if (!tag.startsWith('zh')) {
    if (hours) return `${hours}h ${minutes}m`;
    return minutes ? `${minutes}m ${seconds}s` : `${seconds}s`;
  }
  if (hours) return `${hours} ${/tw|hk|hant/.test(tag) ? '小時' : '小时'} ${minutes} 分`;
  return minutes ? `${minutes} 分 ${seconds} 秒` : `${seconds} 秒`;
}

/** The day on the calendar of the device; the year only when it isn't this one. */
export function monthDayLabel(time: Date | number | string, t: Translate): string {
  const date = new Date(time);
  const year = date.getFullYear();
  const values = {
    year,
    month: date.getMonth() + 1,
    monthShort: shortMonth(date),
    day: date.getDate(),
  };
  return year === new Date().getFullYear() ? t('format.monthDay', values) : t('format.yearMonthDay', values);
}

/** When a version was made; "" when the time can't be read. */
export const dayAndClockLabel = (timestamp: unknown, language: UiLanguage): string =>
  parseTs(timestamp)?.toLocaleString(copyLang(language), {
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  }) ?? '';

/** How long ago something happened; "" when the time can't be read. */
export function agoLabel(timestamp: unknown, t: Translate): string {
  const date = parseTs(timestamp);
  if (!date) return '';
  const minutes = Math.floor((Date.now() - date.getTime()) / MINUTE_MS);
  if (minutes < 1) return t('format.justNow');
  if (minutes < HOUR) return t('format.minutesAgo', { count: minutes });
  if (minutes < DAY) return t('format.hoursAgo', { count: Math.floor(minutes / HOUR) });
  if (minutes < 2 * DAY) return t('format.yesterday');
  return monthDayLabel(date, t);
}

export function lastUsedLabel(timestamp: unknown, t: Translate): string {
  const time = agoLabel(timestamp, t);
  return time && t('logins.lastUsed', { time });
}
