import { CLOCK, type DateFields, dateFormatter, MONTH_AND_DAY } from '@/i18n/dateFormatters';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

const WEEKDAY: DateFields = { weekday: 'short' };
const WHOLE_WEEKDAY: DateFields = { weekday: 'long' };

function timeLeft(left: number, t: Translate): string {
  const minutes = Math.ceil(left / MINUTE);
  const hours = Math.floor(minutes / 60);
  const rest = minutes % 60;
  return [hours > 0 && t('billing.hours', { n: hours }), rest > 0 && t('billing.minutes', { n: rest })]
    .filter(Boolean)
    .join(' ');
}

export function resetLabel(
  resetsAt: string | null | undefined,
  t: Translate,
  language: UiLanguage,
  now = Date.now(),
): string {
  const time = parseTs(resetsAt);
  if (!time) return '';
  const left = time.getTime() - now;
  if (left <= MINUTE) return t('billing.resetsSoon');
  if (left < DAY) return t('billing.resetsIn', { time: timeLeft(left, t) });
  const write = (fields: DateFields) => dateFormatter(language, fields)?.format(time) ?? '';
  if (left <= 7 * DAY + MINUTE) {
    // In these languages the short name of Monday also means "moon".
    const day = write(language === 'ja' || language === 'ko' ? WHOLE_WEEKDAY : WEEKDAY);
    return t('billing.resetsAt', { when: `${day} ${write(CLOCK)}` });
  }
  return t('billing.resetsDate', { date: write(MONTH_AND_DAY) });
}
