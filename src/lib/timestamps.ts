import { memoizeText } from './memoizeText';

/** "2026-01-31T09:30:00.123456+02:00". The clock, seconds, fraction and zone may be missing. */
const SERVER_TIME =
  /^(\d{4}-(?:0[1-9]|1[0-2])-(?:0[1-9]|[12]\d|3[01]))(?:[T ](\d{2}:\d{2})(:\d{2})?(?:\.(\d+))?(?:(Z)|([+-]\d{2}):?(\d{2}))?)?$/i;

/** Timestamps below this number are seconds, others are milliseconds. */
const MIN_MILLIS = 10_000_000_000;

/** `microFraction` is the part below a millisecond, such as 0.25. It keeps messages in order. */
function readTime(text: string): { millis: number; microFraction: number } | null {
  const match = SERVER_TIME.exec(text.trim());
  if (!match) return null;
  const [, date, clock = '00:00', seconds = ':00', fraction = '', , hours, minutes] = match;
  const zone = hours ? `${hours}:${minutes}` : 'Z';
  // Hermes only reads three digits of fraction and a zone with a colon. It also accepts month 13, so the
  // pattern checks the ranges.
  const millis = Date.parse(`${date}T${clock}${seconds}.${fraction.slice(0, 3).padEnd(3, '0')}${zone}`);
  if (Number.isNaN(millis)) return null;
  return { millis, microFraction: fraction.length > 3 ? Number(`0.${fraction.slice(3)}`) : 0 };
}

/** A time without a zone counts as UTC. */
export function parseTs(value: unknown): Date | null {
  if (value instanceof Date) return Number.isNaN(value.getTime()) ? null : value;
  const time = typeof value === 'string' ? readTime(value) : null;
  return time && new Date(time.millis);
}

const textMillis = memoizeText((text) => {
  const time = readTime(text);
  return time ? time.millis + time.microFraction : Number.NaN;
}, 20_000);

/** Milliseconds since the epoch, with a fraction if the server sent microseconds. NaN if the value is no time. */
export function timestampMillis(value: unknown): number {
  if (typeof value === 'number') {
    if (!Number.isFinite(value)) return Number.NaN;
    return value < MIN_MILLIS ? value * 1000 : value;
  }
  if (value instanceof Date) return value.getTime();
  return typeof value === 'string' ? textMillis(value) : Number.NaN;
}

/** Keeps microseconds, as in "2026-01-31T09:30:00.123456Z". */
export function timestampIso(value: number): string {
  const micros = Math.round(value < MIN_MILLIS ? value * 1_000_000 : value * 1000);
  const millis = Math.floor(micros / 1000);
  const extraMicros = micros - millis * 1000;
  const text = new Date(millis).toISOString();
  return extraMicros ? `${text.slice(0, -1)}${String(extraMicros).padStart(3, '0')}Z` : text;
}

export const twoDigits = (value: number): string => String(value).padStart(2, '0');
