import { cutEmptyLines, showHidden, withoutHidden } from './hiddenCharacters';
import { isRecord } from './isRecord';
import { oneLine } from './oneLine';

/**
 * What comes from outside is read once, at the door. A reader gives the value when it is what it should be,
 * else undefined. Types come from readers, so that they stay true.
 */
export type Reader<T> = (value: unknown) => T | undefined;
export type Read<R> = R extends Reader<infer T> ? T : never;

export const anything: Reader<unknown> = (value) => value;
/** For answers that nobody needs. */
export const nothing: Reader<null> = () => null;
export const text: Reader<string> = (value) => (typeof value === 'string' ? value : undefined);
/** For texts that count as empty when they are missing. */
export const textOf = (value: unknown): string => text(value) ?? '';
/** Names and titles: one line, without hidden characters. */
export const nameText: Reader<string> = (value) =>
  typeof value === 'string' ? oneLine(withoutHidden(value)) : undefined;
/** What people write for others to read. */
export const plainText: Reader<string> = (value) =>
  typeof value === 'string' ? cutEmptyLines(withoutHidden(value)) : undefined;
/** What the user agrees to, or the assistant goes by, though somebody else worded it: hidden characters are shown. */
export const instructionText: Reader<string> = (value) =>
  typeof value === 'string' ? cutEmptyLines(showHidden(value)) : undefined;
export const number: Reader<number> = (value) => (typeof value === 'number' ? value : undefined);
export const flag: Reader<boolean> = (value) => (typeof value === 'boolean' ? value : undefined);
/** A record whose members are read elsewhere. */
export const fields: Reader<Readonly<Record<string, unknown>>> = (value) =>
  isRecord(value) ? value : undefined;
/** Some ids are numbers on the wire. They are compared and put into paths as text. */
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

/** Items that can't be read are left out. */
export const list =
  <T>(item: Reader<T>): Reader<readonly T[]> =>
  (value) => {
    if (!Array.isArray(value)) return undefined;
    const items = value.map(item);
    if (items.every((one, index) => one !== undefined && one === value[index])) return value;
    return items.filter((one) => one !== undefined);
  };

export const mapOf =
  <T>(entry: Reader<T>): Reader<Readonly<Record<string, T>>> =>
  (value) => {
    if (!isRecord(value)) return undefined;
    const entries = Object.entries(value).map(([key, one]) => [key, entry(one)] as const);
    return Object.fromEntries(entries.filter((pair): pair is readonly [string, T] => pair[1] !== undefined));
  };

/** One member of a record, which itself isn't needed. */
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
 * A record: first the members without which it is none, then those that may be missing or null. One of the
 * latter that can't be read counts as missing. Members not named here stay as they are.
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
    // Most records hold few of the members that they may have.
    for (const name in value) {
      const given = value[name];
      const read = readers.get(name);
      if (!read || given === null) continue;
      const known = read(given);
      if (known === given) continue;
      if (result === value) result = { ...value };
      result[name] = known;
    }
    for (const name of required) if ((result[name] ?? undefined) === undefined) return undefined;
    // Every member that the type names has been read above.
    return result as RecordOf<Must, May>;
  };
}
