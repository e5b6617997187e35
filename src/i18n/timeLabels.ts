import { parseTs } from '@/lib/timestamps';
import { CLOCK, type DateFields, dateFormatter, MONTH_AND_DAY } from './dateFormatters';
import { dayName } from './days';
import type { UiLanguage } from './languages';
import { getUiLanguage, type Translate } from './translation';

const MINUTE_MS = 60_000;
const HOUR = 60;
const DAY = 24 * HOUR;

/** After a number of hours, minutes and seconds. */
const UNITS: Readonly<Record<UiLanguage, readonly [string, string, string]>> = {
  en: ['h', 'm', 's'],
  'zh-CN': [' 小时', ' 分', ' 秒'],
  'zh-TW': [' 小時', ' 分', ' 秒'],
  ja: ['時間', '分', '秒'],
  ko: ['시간', '분', '초'],
  es: [' h', ' min', ' s'],
  'pt-BR': [' h', ' min', ' s'],
  id: [' jam', ' mnt', ' dtk'],
  vi: [' giờ', ' phút', ' giây'],
};

/** How long something took or has been running: "1h 2m", "2m 5s". */
export function formatElapsed(elapsed: number | null | undefined, language: UiLanguage): string {
  const total = Math.max(0, Math.floor(elapsed || 0));
  const [hours, minutes, seconds] = [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60];
  const [h, m, s] = UNITS[language];
  if (hours) return `${hours}${h} ${minutes}${m}`;
  return minutes ? `${minutes}${m} ${seconds}${s}` : `${seconds}${s}`;
}

const DAY_AND_CLOCK: DateFields = { ...MONTH_AND_DAY, ...CLOCK };

/** When a version was made; "" when the time can't be read. */
export function dayAndClockLabel(timestamp: unknown, language: UiLanguage): string {
  const time = parseTs(timestamp);
  return (time && dateFormatter(language, DAY_AND_CLOCK)?.format(time)) ?? '';
}

/** A number stays on the line of its unit. */
const unbroken = (text: string) => text.replace(/(\d) /g, '$1\u00a0');

/** How long ago something happened; "" when the time can't be read. */
export function agoLabel(timestamp: unknown, t: Translate): string {
  const date = parseTs(timestamp);
  if (!date) return '';
  const minutes = Math.floor((Date.now() - date.getTime()) / MINUTE_MS);
  if (minutes < 1) return t('format.justNow');
  if (minutes < HOUR) return unbroken(t('format.minutesAgo', { count: minutes }));
  if (minutes < DAY) return unbroken(t('format.hoursAgo', { count: Math.floor(minutes / HOUR) }));
  if (minutes < 2 * DAY) return t('format.yesterday');
  return dayName(date, getUiLanguage());
}

export function lastUsedLabel(timestamp: unknown, t: Translate): string {
  const time = agoLabel(timestamp, t);
  return time && t('logins.lastUsed', { time });
}
