import { twoDigits } from '@/lib/timestamps';
import { type DateFields, dateFormatter } from './dateFormatters';
import { clientTimezone, hasTimeZoneChanged } from './timeZone';

const ALL_FIELDS: DateFields = {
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
  const formatted = hasTimeZoneChanged()
    ? dateFormatter('en', ALL_FIELDS, clientTimezone())?.format(time)
    : undefined;
  const [month, day, year, hour = 0, minute = 0, second = 0] = formatted?.match(/\d+/g)?.map(Number) ?? [];
  return year && month ? new Date(year, month - 1, day, hour, minute, second) : time;
}

/** "14:03". */
export function clockOf(time: Date): string {
  const local = inLocalTimeZone(time);
  return `${twoDigits(local.getHours())}:${twoDigits(local.getMinutes())}`;
}

/** "2026-12-30". */
export function calendarDay(time: Date): string {
  const local = inLocalTimeZone(time);
  return [local.getFullYear(), twoDigits(local.getMonth() + 1), twoDigits(local.getDate())].join('-');
}
