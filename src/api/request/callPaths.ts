import { encodeUriPart } from '@/lib/uriPart';

type Value = string | number | boolean;
/** Sent in this order, without the empty ones. */
type Query = Readonly<Record<string, Value | null | undefined>>;

/**
 * One segment of a path. "." and ".." would lead to another path, so they are escaped twice: the server then
 * finds nothing.
 */
export const segment = (value: string | number): string => {
  const piece = String(value);
  return /^\.{1,2}$/.test(piece) ? piece.replaceAll('.', '%252E') : encodeUriPart(piece);
};

/** Escapes its values, so that none can add segments or a query: path`/apps/${id}/site`. */
export const path = (pieces: TemplateStringsArray, ...values: readonly (string | number)[]): string =>
  pieces.reduce((text, piece, index) => text + segment(values[index - 1] ?? '') + piece);

const given = (query: Query): [string, string][] =>
  Object.entries(query).flatMap(([key, value]) => (value == null ? [] : [[key, String(value)]]));

const append = (address: string, query: string) => (query ? `${address}?${query}` : address);

export const withQuery = (address: string, query: Query): string =>
  append(
    address,
    given(query)
      .map(([key, value]) => `${key}=${encodeUriPart(value)}`)
      .join('&'),
  );

/** Encoded like a web form: a space becomes "+". */
export const withForm = (address: string, query: Query): string =>
  append(address, new URLSearchParams(given(query)).toString());
