import { encodeUriPart } from '@/lib/uriPart';

type Value = string | number | boolean;
type Query = Readonly<Record<string, Value | null | undefined>>;

/** One part of a path. Escapes "." and ".." twice, because they would lead to another path. */
export const segment = (value: string | number): string => {
  const piece = String(value);
  return /^\.{1,2}$/.test(piece) ? piece.replaceAll('.', '%252E') : encodeUriPart(piece);
};

/** Escapes the values, so that none can add segments or a query: path`/apps/${id}/site`. */
export const path = (pieces: TemplateStringsArray, ...values: readonly (string | number)[]): string =>
  pieces.reduce((text, piece, index) => text + segment(values[index - 1] ?? '') + piece);

const definedEntries = (query: Query): [string, string][] =>
  Object.entries(query).flatMap(([key, value]) => (value == null ? [] : [[key, String(value)]]));

const append = (address: string, query: string) => (query ? `${address}?${query}` : address);

export const withQuery = (address: string, query: Query): string =>
  append(
    address,
    definedEntries(query)
      .map(([key, value]) => `${key}=${encodeUriPart(value)}`)
      .join('&'),
  );

/** Like `withQuery`, but encodes a space as "+", as web forms do. */
export const withFormQuery = (address: string, query: Query): string =>
  append(address, new URLSearchParams(definedEntries(query)).toString());
