import { twoDigits } from '@/lib/timestamps';
import { type DateFields, dateFormatter } from './dateFormatters';
import { clientTimezone, hasTimeZoneChanged } from './timeZone';

const ALL: DateFields = {
  year: 'numeric',
  month: 'numeric',
  day: 'numeric',
  hour: 'numeric',
  minute: 'numeric',
  second: 'numeric',
};

/**
 * Returns a date whose local fields (`getHours` and so on) match the phone's current time zone. Hermes keeps
 * the zone in which the app was started, even after the user has travelled.
 */
export function inLocalTimeZone(time: Date): Date {
  const written = hasTimeZoneChanged() ? dateFormatter('en', ALL, clientTimezone())?.format(time) : undefined;
  const [month, day, year, hour = 0, minute = 0, second = 0] = written?.match(/\d+/g)?.map(Number) ?? [];
  return year && month ? new Date(year, month - 1, day, hour, minute, second) : time;
}

export function clockOf(time: Date): string {
  const here = inLocalTimeZone(time);
  return `${twoDigits(here.getHours())}:${twoDigits(here.getMinutes())}`;
}

export function calendarDay(time: Date): string {
  const here = inLocalTimeZone(time);
  return [here.getFullYear(), twoDigits(here.getMonth() + 1), twoDigits(here.getDate())].join('-');
}
