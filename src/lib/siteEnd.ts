/** As many as fit into the narrowest line. */
const MOST_LETTERS = 22;
/** "co.uk" and "com.vn" are nobody's: what is left has a name before its ending. */
const HALF_WORD = /^[^.]*\.(?=(?:.*\.)?[^.]{4,}\.)/;

/** A site is whose the end of its name says: of a long one, only that is shown. */
export const siteEnd = (host: string): string =>
  host.length > MOST_LETTERS ? `…${host.slice(1 - MOST_LETTERS).replace(HALF_WORD, '')}` : host;
