/** Never splits a surrogate pair. */
export const cutText = (text: string, length: number): string =>
  text.length > length ? text.slice(0, length).replace(/[\ud800-\udbff]$/, '') : text;

// These count characters as `Array.from` does: most emoji as one, where `length` counts two.

export const firstCharacters = (text: string, count: number): string =>
  Array.from(text).slice(0, count).join('');

export const lastCharacters = (text: string, count: number): string =>
  Array.from(text).slice(-count).join('');

export const withEllipsis = (text: string, count: number): string =>
  Array.from(text).length > count ? `${firstCharacters(text, count - 1)}…` : text;
