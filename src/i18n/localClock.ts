import { twoDigits } from '@/lib/timestamps';
import { type DateFields, dateFormatter } from './dateFormatters';
import { clientTimezone, hasTravelled } from './timeZone';

const ALL: DateFields = {
  year: 'numeric',
  month: 'numeric',
  day: 'numeric',
  hour: 'numeric',
  minute: 'numeric',
  second: 'numeric',
  hourCycle: 'h23',
};

/**
 * A date whose own fields are what calendar and clocks show where the device is. Android's engine reads every date in
 * the zone in which the app was started, however far its user has travelled since.
 */
export function asSeenHere(time: Date): Date {
  const written = hasTravelled() ? dateFormatter('en', ALL, clientTimezone())?.format(time) : undefined;
  const [month, day, year, hour = 0, minute = 0, second = 0] = written?.match(/\d+/g)?.map(Number) ?? [];
  return year && month ? new Date(year, month - 1, day, hour, minute, second) : time;
}

/** "09:05" */
export function clockOf(time: Date): string {
  const here = asSeenHere(time);
  return `${twoDigits(here.getHours())}:${twoDigits(here.getMinutes())}`;
}

/** A day on the device's calendar, as "2026-03-05". */
export function calendarDay(time: Date): string {
  const here = asSeenHere(time);
  return [here.getFullYear(), twoDigits(here.getMonth() + 1), twoDigits(here.getDate())].join('-');
}
