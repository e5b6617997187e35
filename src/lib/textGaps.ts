/** Letters and signs that are drawn as wide blanks, for classes of characters. */
export const BLANK_LETTERS = '\\u115f\\u1160\\u2800\\u3164\\uffa0';

/** A phone shows so many blanks in one line, and code goes in as far. */
const withoutWideBlanks = (text: string) => text.replace(/[^\S\n]{41,}/g, ' '.repeat(40));

/** Rows of empty lines, and of blanks beyond an indentation, push the rest of a text out of sight. */
export const withoutGaps = (text: string): string =>
  withoutWideBlanks(text)
    .replace(/\n\s*\n/g, '\n\n')
    .replace(/^\s*\n|\s+$/g, '');

/** The same for files, which keep their form. */
export const withoutWideGaps = (text: string): string =>
  withoutWideBlanks(text).replace(/\n(?:[^\S\n]*\n){9,}/g, '\n'.repeat(9));
