/** Cuts a text without splitting a surrogate pair. */
export const cutText = (text: string, length: number): string =>
  text.length > length ? text.slice(0, length).replace(/[\ud800-\udbff]$/, '') : text;

/** Counts code points, so that no emoji is cut in half. */
export const firstCharacters = (text: string, count: number): string =>
  Array.from(text).slice(0, count).join('');

export const lastCharacters = (text: string, count: number): string =>
  Array.from(text).slice(-count).join('');

/** Shortens a text to `count` code points, including the ellipsis. */
export const withEllipsis = (text: string, count: number): string =>
  Array.from(text).length > count ? `${firstCharacters(text, count - 1)}…` : text;
