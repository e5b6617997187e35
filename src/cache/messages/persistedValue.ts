/*
 * Copies values for storage by recursion and cuts strings, lists, records and depth at fixed
 * limits.
 */
import { isRecord } from '@/lib/isRecord';

export const PERSISTED_MESSAGE_TEXT_LIMIT = 48_000;

const MAX_DEPTH = 8;
const MAX_ITEMS = 64;
const MAX_FIELDS = 40;
const NEVER_STORED: readonly string[] = ['headers', 'authorization', 'Authorization'];

/**
 * The match ends at white space, a quote or a closing parenthesis, so the markup around a data:
 * URI stays.
 */
const INLINE_MEDIA = /data:(?:image\/|audio\/|video\/|application\/octet-stream)[^ \n\r\t)"']*/g;

export const stripInlineMediaData = (text: string) => text.replace(INLINE_MEDIA, '[media]');

/** A copy for storage: limited in size, without data: URIs and without headers, which may contain tokens. */
export function persistedValue(value: unknown, depth = 0): unknown {
  if (value === null || value === undefined) return value;
  // The outermost value has depth 0, so nine levels are kept and a value on the tenth becomes
  // null.
  if (depth > MAX_DEPTH) return null;
  if (typeof value === 'string') return stripInlineMediaData(value).slice(0, PERSISTED_MESSAGE_TEXT_LIMIT);
  if (typeof value === 'number' || typeof value === 'boolean') return value;
  if (Array.isArray(value)) return value.slice(0, MAX_ITEMS).map((item) => persistedValue(item, depth + 1));
  if (!isRecord(value)) return null;
  // The first 40 fields are taken before the filter, so dropped ones count towards the limit.
  return Object.fromEntries(
    Object.entries(value)
      .slice(0, MAX_FIELDS)
      .filter(([name, field]) => field !== undefined && !NEVER_STORED.includes(name))
      .map(([name, field]) => [name, persistedValue(field, depth + 1)]),
  );
}
