import { joinNames } from '@/i18n/joinNames';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { isOnce, isWorkWeek, type RoutinePreset, type RoutineSchedule, repeatOf } from '../routineRecords';
import { formatRoutineTime, isInstant } from './routineTimes';

const WEEKDAYS = [1, 2, 3, 4, 5, 6, 7] as const;

const isWeekday = (day: number): day is (typeof WEEKDAYS)[number] => WEEKDAYS.some((one) => one === day);

const weekText = (weekdays: readonly number[], t: Translate, language: UiLanguage) =>
  isWorkWeek(weekdays)
    ? t('routines.weekday')
    : joinNames(
        weekdays.filter(isWeekday).map((day) => t(`routines.shortWeekday${day}`)),
        language,
      );

/** Returns a text such as "Weekdays 07:30". */
export function cadenceText(
  schedule: RoutineSchedule | null | undefined,
  t: Translate,
  language: UiLanguage,
  zone?: string | null,
): string {
  if (schedule && isOnce(schedule)) {
    const at = schedule.at ?? '';
    return zone && isInstant(at) ? formatRoutineTime(at, language, zone) : at.replace('T', ' ').slice(0, 16);
  }
  const { every, interval, time, weekdays, monthday } = repeatOf(schedule ?? {});
  if (every === 'minute') return t('routines.everyMinutes', { count: interval });
  if (every === 'hour') return t('routines.everyHours', { count: interval });

  const base = every === 'week' ? weekText(weekdays, t, language) : t(`routines.${every}`);
  const unit = t(`routines.unit_${every}`).toLowerCase();
  const everyText = t('routines.everyUnit', { count: interval, unit });
  const repeat = interval === 1 ? base : every === 'week' ? `${everyText} · ${base}` : everyText;
  return [repeat, every === 'month' && monthday, time].filter((part) => part !== false).join(' ');
}

export function routinePreset(schedule: RoutineSchedule | null | undefined): RoutinePreset {
  if (schedule && isOnce(schedule)) return 'once';
  const { every, interval, weekdays } = repeatOf(schedule ?? {});
  if (every === 'minute' || every === 'hour') return 'custom';
  if (interval > 1 && every !== 'month') return 'custom';
  return every === 'week' && isWorkWeek(weekdays) ? 'weekday' : every;
}
