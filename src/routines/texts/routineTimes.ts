import { CLOCK, type DateFields, dateFormatter, MONTH_AND_DAY } from '@/i18n/dateFormatters';
import { relativeDayName } from '@/i18n/days';
import type { UiLanguage } from '@/i18n/languages';
import { parseTs } from '@/lib/timestamps';

type Zone = string | null | undefined;

const DAY_AND_CLOCK: DateFields = { ...MONTH_AND_DAY, ...CLOCK };
const NAMED_CLOCK: DateFields = { ...CLOCK, timeZoneName: 'short' };
const NAMED_DAY_AND_CLOCK: DateFields = { ...DAY_AND_CLOCK, timeZoneName: 'short' };
const CALENDAR: DateFields = { year: 'numeric', month: 'numeric', day: 'numeric' };

const DAY_MS = 86_400_000;

const format = (time: Date, language: UiLanguage, fields: DateFields, zone?: Zone) =>
  dateFormatter(language, fields, zone)?.format(time);

const formatUtc = (time: Date) => `${time.toISOString().slice(0, 16).replace('T', ' ')} UTC`;

/** Names the time zone only if the device's clock shows another time. */
function formatClock(
  time: Date,
  language: UiLanguage,
  zone: Zone,
  fields: DateFields,
  fieldsWithZone: DateFields,
) {
  const routineClock = format(time, language, fields, zone);
  if (!zone || routineClock === undefined || routineClock === format(time, language, fields))
    return routineClock;
  return format(time, language, fieldsWithZone, zone);
}

/** Returns a text such as "Jan 5, 09:00"; "" without a valid time. */
export function formatRoutineTime(
  value: string | null | undefined,
  language: UiLanguage,
  zone?: Zone,
  dateOnly = false,
): string {
  const time = parseTs(value);
  if (!time) return '';
  const text = dateOnly
    ? format(time, language, MONTH_AND_DAY, zone)
    : formatClock(time, language, zone, DAY_AND_CLOCK, NAMED_DAY_AND_CLOCK);
  return text ?? formatUtc(time);
}

/** Days from 1970 to the calendar day in the time zone; null if the zone is unknown. */
function dayNumber(time: Date, zone: Zone): number | null {
  const monthDayYear = format(time, 'en', CALENDAR, zone);
  if (monthDayYear === undefined) return null;
  const [month = 1, day = 1, year = 1970] = monthDayYear.split('/').map(Number);
  return Date.UTC(year, month - 1, day) / DAY_MS;
}

/** Returns a text such as "2026-03-05"; null if the zone is unknown. */
export function calendarDayIn(zone: string, time: Date): string | null {
  const day = dayNumber(time, zone);
  return day === null ? null : new Date(day * DAY_MS).toISOString().slice(0, 10);
}

/** Returns a text such as "09:05"; null if the zone is unknown. */
export const clockIn = (zone: string, time: Date): string | null => format(time, 'en', CLOCK, zone) ?? null;

type WhenOptions = {
  /** False: only the day. */
  time?: boolean;
  /** True: "09:00" instead of "today 09:00". */
  bareToday?: boolean;
};

/** Returns a text such as "tomorrow 09:00" or "Jan 5 09:00"; "" without a valid time. */
export function routineWhen(
  value: string | null | undefined,
  language: UiLanguage,
  zone?: Zone,
  options: WhenOptions = {},
): string {
  const time = parseTs(value);
  if (!time) return '';
  const day = dayNumber(time, zone);
  const clock = formatClock(time, language, zone, CLOCK, NAMED_CLOCK);
  if (day === null || clock === undefined) {
    return formatRoutineTime(value, language, zone, options.time === false);
  }
  return joinDayAndClock(day, format(time, language, MONTH_AND_DAY, zone), clock, language, zone, options);
}

/** `day` is a `dayNumber`, `date` its text, such as "Jan 5". */
function joinDayAndClock(
  day: number,
  date: string | undefined,
  clock: string,
  language: UiLanguage,
  zone: Zone,
  { time = true, bareToday = false }: WhenOptions,
) {
  const distance = day - (dayNumber(new Date(), zone) ?? Number.NaN);
  const dayPart = relativeDayName(distance, language) ?? date ?? '';
  if (!time) return dayPart;
  return distance === 0 && bareToday ? clock : `${dayPart} ${clock}`;
}

/**
 * Whether the time of a one-time routine includes a UTC offset, as in "2026-01-05T09:00+08:00". A time without
 * one is in the routine's time zone.
 */
export const isInstant = (at: string) => /[zZ+-]/.test(at.slice(16));

/** Like `routineWhen`, for a one-time routine. A time without a UTC offset is shown as it is. */
export function onceWhen(at: string | null | undefined, language: UiLanguage, zone: Zone): string {
  if (!at || isInstant(at)) return routineWhen(at, language, zone);
  const localTime = parseTs(at);
  const day = localTime && dayNumber(localTime, 'UTC');
  const clock = localTime && format(localTime, language, CLOCK, 'UTC');
  if (!localTime || day === null || !clock) return '';
  return joinDayAndClock(day, format(localTime, language, MONTH_AND_DAY, 'UTC'), clock, language, zone, {});
}
