/** The beginning of a text, without half of a character at its end. */
export const cutText = (text: string, length: number): string =>
  text.length > length ? text.slice(0, length).replace(/[\ud800-\udbff]$/, '') : text;

/** The first characters of a text: signs of two halves count once. */
export const firstCharacters = (text: string, count: number): string =>
  Array.from(text).slice(0, count).join('');

export const lastCharacters = (text: string, count: number): string =>
  Array.from(text).slice(-count).join('');

/** For little room: a longer text ends in an ellipsis, which counts, too. */
export const withEllipsis = (text: string, count: number): string =>
  Array.from(text).length > count ? `${firstCharacters(text, count - 1)}…` : text;
