import { isTimeZone } from '@/i18n/dateFormatters';
import { parseTs } from '@/lib/timestamps';
import { type RoutinePreset, type RoutineSchedule, type RoutineUnit, repeatOf } from '../routineRecords';
import { routinePreset } from '../texts/cadence';
import { calendarDayIn, clockIn, isInstant } from '../texts/routineTimes';

/** The schedule as it is typed. */
export type ScheduleForm = {
  frequency: RoutinePreset;
  /** Day and time of a one-time routine. */
  date: string;
  at: string;
  /** Time of day of a repeated one. */
  time: string;
  interval: string;
  /** Of a custom repeat. */
  unit: RoutineUnit;
  /** Monday is 1. */
  weekdays: readonly number[];
  monthday: string;
  endEnabled: boolean;
  until: string;
};

const DAY_MS = 86_400_000;
const USUAL_TIME = '09:00';

const LIMITS: Readonly<Record<RoutineUnit | 'month', readonly [least: number, most: number]>> = {
  minute: [5, 129_600],
  hour: [1, 129_600],
  day: [1, 365],
  week: [1, 365],
  month: [1, 365],
};
const FEWEST_MINUTES = LIMITS.minute[0];

/** Day and time of a one-time routine, as they are in its zone. */
export function onceParts(at: string | null | undefined, zone: string): { date: string; time: string } {
  if (!at) return { date: '', time: USUAL_TIME };
  const instant = isInstant(at) ? parseTs(at) : null;
  const date = instant && calendarDayIn(zone, instant);
  const time = instant && clockIn(zone, instant);
  return date && time ? { date, time } : { date: at.slice(0, 10), time: at.slice(11, 16) };
}

export function scheduleFormOf(schedule: RoutineSchedule | null | undefined, zone: string): ScheduleForm {
  const { date, time: at } = onceParts(schedule?.at, zone);
  const { every, interval, time, monthday } = repeatOf(schedule ?? {});
  return {
    frequency: routinePreset(schedule),
    date,
    at,
    time,
    interval: String(interval),
    unit: schedule?.every && every !== 'month' ? every : 'minute',
    weekdays: schedule?.weekdays ?? [1],
    monthday: String(monthday),
    endEnabled: Boolean(schedule?.until),
    until: schedule?.until?.slice(0, 10) ?? '',
  };
}

/** What the routine repeats in, whichever way that was chosen. */
export function unitOf({ frequency, unit }: ScheduleForm): RoutineUnit | 'month' | null {
  if (frequency === 'once') return null;
  if (frequency === 'custom') return unit;
  return frequency === 'weekday' ? 'week' : frequency;
}

export const hasTimeOfDay = (form: ScheduleForm) => !['minute', 'hour', null].includes(unitOf(form));

const isTime = (text: string) => /^([01]\d|2[0-3]):[0-5]\d$/.test(text);

const isWithin = (text: string, [least, most]: readonly [number, number]) =>
  /^\d+$/.test(text.trim()) && Number(text) >= least && Number(text) <= most;

/** The schedule to send; null while something in the form can't be meant. */
export function scheduleFrom(form: ScheduleForm): RoutineSchedule | null {
  const every = unitOf(form);
  if (every === null) {
    const at = `${form.date}T${form.at}:00`;
    const isDate = /^\d{4}-\d{2}-\d{2}$/.test(form.date);
    return isDate && isTime(form.at) && parseTs(at) ? { kind: 'once', at } : null;
  }
  const isWorkWeekPreset = form.frequency === 'weekday';
  const isSound =
    isWithin(form.interval, LIMITS[every]) &&
    (!hasTimeOfDay(form) || isTime(form.time)) &&
    (every !== 'week' || isWorkWeekPreset || form.weekdays.length > 0) &&
    (every !== 'month' || isWithin(form.monthday, [1, 31])) &&
    (!form.endEnabled || parseTs(form.until) !== null);
  if (!isSound) return null;
  return {
    kind: 'recurring',
    every,
    interval: Number(form.interval),
    ...(hasTimeOfDay(form) && { time: form.time }),
    ...(every === 'week' && { weekdays: isWorkWeekPreset ? [1, 2, 3, 4, 5] : form.weekdays }),
    ...(every === 'month' && { monthday: Number(form.monthday) }),
    ...(form.endEnabled && { until: form.until }),
  };
}

type ScheduleChange = { schedule: RoutineSchedule; timezone: string };

/** What stands before every save: a schedule and a zone that can both be meant. */
export function scheduleChange(form: ScheduleForm, timezone: string): ScheduleChange | null {
  const schedule = scheduleFrom(form);
  return schedule && isTimeZone(timezone) ? { schedule, timezone: timezone.trim() } : null;
}

const tidyTime = (text: string) => text.trim().replace('：', ':').replace(/^\d:/, '0$&');

/** What was typed, once the field is left. */
export const tidied = (form: ScheduleForm): ScheduleForm => ({
  ...form,
  at: tidyTime(form.at),
  time: tidyTime(form.time),
  date: form.date.trim(),
  until: form.until.trim(),
});

/** Another way to repeat begins with what is usual for it. */
export const withFrequency = (
  form: ScheduleForm,
  frequency: RoutinePreset,
  zone: string,
  now = new Date(),
): ScheduleForm => ({
  ...form,
  frequency,
  interval: frequency === 'custom' ? '10' : '1',
  unit: frequency === 'custom' ? 'minute' : form.unit,
  date:
    frequency === 'once' && !form.date
      ? (calendarDayIn(zone, new Date(now.getTime() + DAY_MS)) ?? '')
      : form.date,
});

export const withUnit = (form: ScheduleForm, unit: RoutineUnit): ScheduleForm => ({
  ...form,
  unit,
  interval:
    unit === 'minute' && !(Number(form.interval) >= FEWEST_MINUTES) ? String(FEWEST_MINUTES) : form.interval,
});

export const withWeekday = (form: ScheduleForm, day: number): ScheduleForm => ({
  ...form,
  weekdays: form.weekdays.includes(day)
    ? form.weekdays.filter((one) => one !== day)
    : [...form.weekdays, day].sort((a, b) => a - b),
});
