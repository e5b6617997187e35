import { uriPart } from '@/lib/uriPart';

type Value = string | number | boolean;
/** In the order in which they are sent; those without a value are left out. */
type Query = Readonly<Record<string, Value | null | undefined>>;

/** One piece of a path. Dots alone would lead out of it: escaped twice, the server just doesn't find them. */
export const segment = (value: string | number): string => {
  const piece = String(value);
  return /^\.{1,2}$/.test(piece) ? piece.replaceAll('.', '%252E') : uriPart(piece);
};

/** A path whose values can't add pieces to it, nor a query: path`/apps/${id}/site`. */
export const path = (pieces: TemplateStringsArray, ...values: readonly (string | number)[]): string =>
  pieces.reduce((text, piece, index) => text + segment(values[index - 1] ?? '') + piece);

const given = (query: Query): [string, string][] =>
  Object.entries(query).flatMap(([key, value]) => (value == null ? [] : [[key, String(value)]]));

const append = (address: string, query: string) => (query ? `${address}?${query}` : address);

export const withQuery = (address: string, query: Query): string =>
  append(
    address,
    given(query)
      .map(([key, value]) => `${key}=${uriPart(value)}`)
      .join('&'),
  );

/** As a web form writes it: a blank becomes "+". */
export const withForm = (address: string, query: Query): string =>
  append(address, new URLSearchParams(given(query)).toString());
