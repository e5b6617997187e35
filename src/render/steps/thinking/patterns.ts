/** Longer words come first, because the first alternative that matches counts. */
export const anyOf = (words: readonly string[]): string =>
  `(?:${[...words]
    .sort((a, b) => b.length - a.length)
    .join('|')
    .replace(/ /g, '\\s+')})`;

export const ignoringCase = (pattern: string): RegExp => new RegExp(pattern, 'i');
