import type { UiLanguage } from './languages';

/** Which parts of a date are written, as a constant: formatters are kept by it. */
export type DateFields = Readonly<Intl.DateTimeFormatOptions>;

const kept = new WeakMap<DateFields, Map<string, Intl.DateTimeFormat | null>>();

function build(language: string, fields: DateFields, timeZone?: string): Intl.DateTimeFormat | null {
  try {
    return new Intl.DateTimeFormat(language, { ...fields, timeZone });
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
  const key = `${language} ${timeZone ?? ''}`;
  const known = ofFields.get(key);
  if (known !== undefined) return known;
  const formatter = build(language, fields, timeZone || undefined);
  ofFields.set(key, formatter);
  return formatter;
}

export const MONTH_AND_DAY: DateFields = { month: 'short', day: 'numeric' };
export const CLOCK: DateFields = { hour: '2-digit', minute: '2-digit' };

export const isTimeZone = (zone: string) => zone.trim() !== '' && dateFormatter('en', CLOCK, zone) !== null;
