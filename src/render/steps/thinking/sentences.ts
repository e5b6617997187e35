const MAX_LINE_LENGTH = 400;
/** Thoughts may run for pages without a full stop; only this much is needed for one line. */
const MAX_READ_LENGTH = 10 * MAX_LINE_LENGTH;

const SENTENCE_ENDS = /[\n。！？；.!?]/g;
const CLOSING_QUOTES = /["'”’」』）)\]]*/y;
const ABBREVIATION = /(?:^|\W)(?:e\.g|i\.e|etc|vs|approx|mr|mrs|ms|dr|st|no)\.$/i;
const ABBREVIATION_WINDOW = 7;

/**
 * End of the sentence that begins at `from`, or -1. A line break ends a sentence too. A full stop at the very
 * end of the text doesn't count, because more may follow, as in "3.14".
 */
export function sentenceEnd(text: string, from: number): number {
  SENTENCE_ENDS.lastIndex = from;
  for (let found = SENTENCE_ENDS.exec(text); found; found = SENTENCE_ENDS.exec(text)) {
    const { index } = found;
    const [ender] = found;
    if (ender === '\n') return index;
    CLOSING_QUOTES.lastIndex = index + 1;
    const end = index + 1 + (CLOSING_QUOTES.exec(text)?.[0].length ?? 0);
    if ('。！？；'.includes(ender)) return end;
    const window = text.slice(Math.max(0, index + 1 - ABBREVIATION_WINDOW), index + 1);
    if (/\s/.test(text.charAt(end)) && !ABBREVIATION.test(window)) return end;
  }
  return -1;
}

/** A text without markdown, in one line. */
export const plainLine = (text: string): string =>
  text
    .slice(0, MAX_READ_LENGTH)
    .replace(/^\s*(?:[-*+>]|\d+[.)])\s+/, '')
    .replace(/\*\*|__|~~|`/g, '')
    .replace(/\s+/g, ' ')
    .replace(/^[*_ ]+|[*_ ]+$/g, '')
    .slice(0, MAX_LINE_LENGTH);

export const withoutEndPunctuation = (text: string): string =>
  text.replace(/(?<![\s,;:，；：、.。…!！?？])[\s,;:，；：、.。…!！?？]+$/, '');

export const wordsOf = (text: string): string[] => text.split(/\s+/).filter(Boolean);
