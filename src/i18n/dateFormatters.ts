import { localeTag } from '@/lib/localeTag';
import type { UiLanguage } from './languages';
import { clientTimezone } from './timeZone';

/** Which parts of a date are written, as a constant: formatters are kept by it. */
export type DateFields = Readonly<Intl.DateTimeFormatOptions>;

const kept = new WeakMap<DateFields, Map<string, Intl.DateTimeFormat | null>>();

function build(language: string, fields: DateFields, timeZone?: string): Intl.DateTimeFormat | null {
  try {
    // As everywhere else in these languages. Some devices write Korean mornings as "AM", too.
    const hours = /^(ko|zh)/.test(language) && fields.hour ? { hourCycle: 'h23' as const } : null;
    return new Intl.DateTimeFormat(localeTag(language), { ...hours, ...fields, timeZone });
  } catch {
    return null;
  }
}

/**
 * The platform's way to write a date: making it costs far more than using it. In the zone of the device unless one is
 * given; null for a zone that the device doesn't know.
 */
export function dateFormatter(
  language: UiLanguage,
  fields: DateFields,
  timeZone?: string | null,
): Intl.DateTimeFormat | null {
  const ofFields = kept.get(fields) ?? new Map<string, Intl.DateTimeFormat | null>();
  kept.set(fields, ofFields);
  // One of the device keeps the zone in which it was made: travellers need another.
  const key = `${language} ${timeZone || `device ${clientTimezone()}`}`;
  const known = ofFields.get(key);
  if (known !== undefined) return known;
  const formatter = build(language, fields, timeZone || undefined);
  ofFields.set(key, formatter);
  return formatter;
}

export const MONTH_AND_DAY: DateFields = { month: 'short', day: 'numeric' };
export const WHOLE_DATE: DateFields = { ...MONTH_AND_DAY, year: 'numeric' };
export const CLOCK: DateFields = { hour: '2-digit', minute: '2-digit' };

/** Some devices take an offset as "+05:30" for a zone: it has no summer time, and servers refuse it. */
export const isTimeZone = (zone: string) => /^[a-z]/i.test(zone) && dateFormatter('en', CLOCK, zone) !== null;
