/** Letters and signs that are drawn as wide blanks, for classes of characters. */
export const BLANK_LETTERS = '\\u115f\\u1160\\u2800\\u3164\\uffa0';

/** Of a line: also signs that may stay in a text, but show nothing. */
const BLANK = '(?!\\n)[\\s\\p{Default_Ignorable_Code_Point}]';
const WIDE_BLANKS = new RegExp(`(?:${BLANK}){41,}`, 'gu');
const EMPTY_LINES = new RegExp(`\\n(?:(?:${BLANK})*\\n)+`, 'gu');
/** Markdown draws a line with nothing but a backslash as an empty one, also in a quote. */
const MANY_EMPTY_LINES = new RegExp(`\\n(?:(?:>|${BLANK})*\\\\?\\n){9,}`, 'gu');

/** A phone shows so many blanks in one line, and code goes in as far. */
const withoutWideBlanks = (text: string) => text.replace(WIDE_BLANKS, ' '.repeat(40));

/** Rows of empty lines, and of blanks beyond an indentation, push the rest of a text out of sight. */
export const withoutGaps = (text: string): string =>
  withoutWideBlanks(text)
    .replace(EMPTY_LINES, '\n\n')
    .replace(/^\s*\n|\s+$/g, '');

/** The same for files, which keep their form. */
export const withoutWideGaps = (text: string): string =>
  withoutWideBlanks(text).replace(MANY_EMPTY_LINES, '\n'.repeat(9));

const GAP = new RegExp(`\\S(?:[\\s${BLANK_LETTERS}]{4}| {0,3}\\t)|^[\\s${BLANK_LETTERS}]{24}`);

/** Whether a line seems to be over before it is, where the rest of it lies beside the screen. */
export const seemsToEnd = (line: string): boolean => GAP.test(line.trimEnd());
