import { cutEmptyLines, showHidden, withoutHidden } from './hiddenCharacters';
import { isRecord } from './isRecord';
import { oneLine } from './oneLine';

/**
 * Data from outside is validated once, when it arrives. A reader returns the value if it has the right type,
 * otherwise undefined. Types are derived from readers, so that both always match.
 */
export type Reader<T> = (value: unknown) => T | undefined;
export type Read<R> = R extends Reader<infer T> ? T : never;

export const anything: Reader<unknown> = (value) => value;
export const nothing: Reader<null> = () => null;
export const text: Reader<string> = (value) => (typeof value === 'string' ? value : undefined);
export const textOf = (value: unknown): string => text(value) ?? '';
/** For names by other people: one line, without hidden characters. */
export const nameText: Reader<string> = (value) =>
  typeof value === 'string' ? oneLine(withoutHidden(value)) : undefined;
/** For texts by other people: without hidden characters and repeated empty lines. */
export const plainText: Reader<string> = (value) =>
  typeof value === 'string' ? cutEmptyLines(withoutHidden(value)) : undefined;
/**
 * For texts by other people that the user agrees to or the assistant follows. Hidden characters become
 * visible.
 */
export const instructionText: Reader<string> = (value) =>
  typeof value === 'string' ? cutEmptyLines(showHidden(value)) : undefined;
export const number: Reader<number> = (value) => (typeof value === 'number' ? value : undefined);
export const flag: Reader<boolean> = (value) => (typeof value === 'boolean' ? value : undefined);
export const fields: Reader<Readonly<Record<string, unknown>>> = (value) =>
  isRecord(value) ? value : undefined;
/** The server sends some ids as numbers. They become text, for comparisons and URLs. */
export const id: Reader<string> = (value) =>
  typeof value === 'number' || typeof value === 'string' ? String(value) || undefined : undefined;

export const oneOf =
  <const T extends string>(...words: readonly T[]): Reader<T> =>
  (value) =>
    words.find((word) => word === value);

export const either =
  <A, B>(first: Reader<A>, second: Reader<B>): Reader<A | B> =>
  (value) =>
    first(value) ?? second(value);

export const otherwise =
  <T>(read: Reader<T>, fallback: NoInfer<T>): Reader<T> =>
  (value) =>
    read(value) ?? fallback;

export const orNull = <T>(read: Reader<T>): Reader<T | null> => otherwise<T | null>(read, null);

/** Leaves out invalid items. */
export const list =
  <T>(readItem: Reader<T>): Reader<readonly T[]> =>
  (value) => {
    if (!Array.isArray(value)) return undefined;
    const items = value.map(readItem);
    // Returns the same array if nothing changed.
    if (items.every((item, index) => item !== undefined && item === value[index])) return value;
    return items.filter((item) => item !== undefined);
  };

/** Reads a record with any keys. Leaves out entries with invalid values. */
export const mapOf =
  <T>(readValue: Reader<T>): Reader<Readonly<Record<string, T>>> =>
  (value) => {
    if (!isRecord(value)) return undefined;
    const entries = Object.entries(value).map(([key, item]) => [key, readValue(item)] as const);
    return Object.fromEntries(entries.filter((pair): pair is readonly [string, T] => pair[1] !== undefined));
  };

/** Reads only one member of a record. */
export const member =
  <T>(name: string, read: Reader<T>): Reader<T> =>
  (value) =>
    isRecord(value) ? read(value[name]) : undefined;

type Fields = Readonly<Record<string, Reader<unknown>>>;
type RecordOf<Must extends Fields, May extends Fields> = {
  readonly [Name in keyof Must]: Read<Must[Name]>;
} & {
  readonly [Name in keyof May]?: Read<May[Name]> | null;
};

/**
 * Reads a record. It is invalid without the members in `must`. Members in `may` can be missing or null, and
 * invalid ones count as missing. All other members stay as they are.
 */
export function record<Must extends Fields, May extends Fields = Record<never, never>>(
  must: Must,
  may?: May,
) {
  const readers = new Map(Object.entries<Reader<unknown>>({ ...may, ...must }));
  const required = Object.keys(must);

  return (value: unknown): RecordOf<Must, May> | undefined => {
    if (!isRecord(value)) return undefined;
    let result = value;
    // Loops over the value, because most records contain few of their possible members.
    for (const name in value) {
      const received = value[name];
      const read = readers.get(name);
      if (!read || received === null) continue;
      const validated = read(received);
      if (validated === received) continue;
      if (result === value) result = { ...value };
      result[name] = validated;
    }
    for (const name of required) if (result[name] === undefined || result[name] === null) return undefined;
    // All members that the type names have been validated above.
    return result as RecordOf<Must, May>;
  };
}
