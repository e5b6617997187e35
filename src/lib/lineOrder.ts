/** Written from the right. The sign among them that only turns what follows is no letter. */
export const RIGHT_LETTER =
  '[\\u0590-\\u061b\\u061d-\\u08ff\\ufb1d-\\ufdff\\ufe70-\\ufefc\\u{10800}-\\u{10fff}\\u{1e800}-\\u{1efff}]';
export const FROM_RIGHT = new RegExp(RIGHT_LETTER, 'u');

/** No language puts so many marks on one letter: they would cover other lines, and are never drawn. */
export const MARKS_TOO_MANY = '(?<=\\p{M}{8})\\p{M}+';

/** Two signs draw all letters in reverse. */
const OUT_OF_LINE = new RegExp(`[\\u202d\\u202e]|${MARKS_TOO_MANY}`, 'gu');

/** What anybody wrote, as it is drawn: it stays in its lines, and in their order. */
export const asDrawn = (text: string): string => text.replace(OUT_OF_LINE, '');

const TURNED_WORD = `(?:${RIGHT_LETTER}|[\\u061c\\u200f])+`;
const TURNED = new RegExp(`${TURNED_WORD}(?:[\\s\\d,.:!?-]*${TURNED_WORD})*`, 'gu');

/**
 * Signs and numbers behind words that are written from the right stay where they are, as in what runs. The words of a
 * sentence keep the order in which people read them.
 */
export const fromLeft = (line: string): string => {
  const steady = line.replace(TURNED, (words) => `${words}\u200e`);
  return steady === line ? line : `\u200e${steady}`;
};

const LETTERS = /\p{L}/gu;
const isFromRight = (letter: string) => FROM_RIGHT.test(letter);

/** English with the quotes of Hebrew, say: a Hebrew sentence about "Visual Studio Code" has more words of its own. */
function isMostlyFromLeft(line: string): boolean {
  const letters = line.match(LETTERS) ?? [];
  return letters.filter(isFromRight).length * 10 < letters.length;
}

const inLinesFromLeft = (text: string, change: (line: string) => string): string =>
  FROM_RIGHT.test(text)
    ? text
        .split('\n')
        .map((line) => (isMostlyFromLeft(line) ? change(line) : line))
        .join('\n')
    : text;

const BEGINS_FROM_RIGHT = new RegExp(`^[^\\p{L}\\u200e]*?${RIGHT_LETTER}`, 'u');

/** A sign before its first word would turn the line: "to Ben, not to Eve" would say "to Eve, not to Ben". */
export const begunFromLeft = (text: string): string =>
  inLinesFromLeft(text, (line) => (BEGINS_FROM_RIGHT.test(line) ? `\u200e${line}` : line));

/** The same text without the marks that were put before its lines. */
export const asItWasBegun = (text: string): string =>
  text.replace(/^\u200e(.*)/gm, (marked, line: string) => (begunFromLeft(line) === marked ? line : marked));

/** Between signs from the right, words that stand apart change places. A mark keeps numbers in theirs. */
export const withoutWordsApart = (text: string): string =>
  inLinesFromLeft(text, (line) => line.replace(/[\u2066\u2068\u2069]+/g, '\u200e'));

const DIRECTION_MARKS = /[\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;
const FROM_LEFT = /[\u200e\u202a\u2066]/;

/** Nothing puts the pieces of an address in another order. A mark from the left keeps "C++" and numbers of phones. */
export const withoutTurns = (text: string): string =>
  text.replace(DIRECTION_MARKS, (mark) => (FROM_LEFT.test(mark) ? '\u200e' : ''));

/** What stands among other words, as a name does: it changes neither their order nor its own. */
export function inLine(text: string): string {
  const plain = text.replace(DIRECTION_MARKS, '');
  return FROM_RIGHT.test(plain) ? `\u2068${plain}\u2069` : plain;
}
