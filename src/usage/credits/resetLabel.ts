import { CLOCK, type DateFields, dateFormatter, MONTH_AND_DAY } from '@/i18n/dateFormatters';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

const WEEKDAY: DateFields = { weekday: 'short' };
const LONG_WEEKDAY: DateFields = { weekday: 'long' };

function timeLeft(ms: number, t: Translate): string {
  const minutes = Math.ceil(ms / MINUTE);
  const hours = Math.floor(minutes / 60);
  const restMinutes = minutes % 60;
  return [
    hours > 0 && t('billing.hours', { n: hours }),
    restMinutes > 0 && t('billing.minutes', { n: restMinutes }),
  ]
    .filter(Boolean)
    .join(' ');
}

/** For example "Resets in 2 h 5 min", "Resets Mon 09:00" or "Resets Mar 4". */
export function resetLabel(
  resetsAt: string | null | undefined,
  t: Translate,
  language: UiLanguage,
  now = Date.now(),
): string {
  const time = parseTs(resetsAt);
  if (!time) return '';
  const msLeft = time.getTime() - now;
  if (msLeft <= MINUTE) return t('billing.resetsSoon');
  if (msLeft < DAY) return t('billing.resetsIn', { time: timeLeft(msLeft, t) });
  const format = (fields: DateFields) => dateFormatter(language, fields)?.format(time) ?? '';
  if (msLeft <= 7 * DAY + MINUTE) {
    // In these languages the short name of Monday also means "moon".
    const day = format(language === 'ja' || language === 'ko' ? LONG_WEEKDAY : WEEKDAY);
    return t('billing.resetsAt', { when: `${day} ${format(CLOCK)}` });
  }
  return t('billing.resetsDate', { date: format(MONTH_AND_DAY) });
}
