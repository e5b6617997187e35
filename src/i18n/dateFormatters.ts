import { localeTag } from '@/lib/localeTag';
import type { UiLanguage } from './languages';
import { clientTimezone } from './timeZone';

/** Must be a constant object, because formatters are cached per object. */
export type DateFields = Readonly<Intl.DateTimeFormatOptions>;

const formatters = new WeakMap<DateFields, Map<string, Intl.DateTimeFormat | null>>();

function createFormatter(
  language: string,
  fields: DateFields,
  timeZone?: string,
): Intl.DateTimeFormat | null {
  try {
    // The times of messages and routines are on the 24-hour clock, so all others are, too.
    return new Intl.DateTimeFormat(localeTag(language), {
      ...fields,
      ...(fields.hour && { hourCycle: 'h23' }),
      timeZone,
    });
  } catch {
    return null;
  }
}

/**
 * Cached, because creating a formatter is far slower than using it. `timeZone` defaults to the phone's.
 * Returns null if the phone doesn't know the zone.
 */
export function dateFormatter(
  language: UiLanguage,
  fields: DateFields,
  timeZone?: string | null,
): Intl.DateTimeFormat | null {
  const formattersOfFields = formatters.get(fields) ?? new Map<string, Intl.DateTimeFormat | null>();
  formatters.set(fields, formattersOfFields);
  // A formatter keeps the time zone in which it was created, but the user may travel.
  const key = `${language} ${timeZone || `device ${clientTimezone()}`}`;
  const known = formattersOfFields.get(key);
  if (known !== undefined) return known;
  const formatter = createFormatter(language, fields, timeZone || undefined);
  formattersOfFields.set(key, formatter);
  return formatter;
}

export const MONTH_AND_DAY: DateFields = { month: 'short', day: 'numeric' };
export const WHOLE_DATE: DateFields = { ...MONTH_AND_DAY, year: 'numeric' };
export const CLOCK: DateFields = { hour: '2-digit', minute: '2-digit' };

/**
 * False for offsets such as "+05:30", which some phones report as their time zone: offsets have no daylight
 * saving time, and the server rejects them.
 */
export const isTimeZone = (zone: string) => /^[a-z]/i.test(zone) && dateFormatter('en', CLOCK, zone) !== null;
