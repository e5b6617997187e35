const LONGEST_LINE = 400;
/** Thoughts may run for pages without a full stop; only this much is needed for one line. */
const READ_FOR_LINE = 10 * LONGEST_LINE;

const ENDERS = /[\n。！？；.!?]/g;
const CLOSERS = /["'”’」』）)\]]*/y;
const ABBREVIATION = /(?:^|\W)(?:e\.g|i\.e|etc|vs|approx|mr|mrs|ms|dr|st|no)\.$/i;
const ABBREVIATION_WINDOW = 7;

/**
 * End of the sentence that begins at `from`, or -1. A line break ends a sentence too. A full stop at the very
 * end of the text doesn't count, because more may follow, as in "3.14".
 */
export function sentenceEnd(text: string, from: number): number {
  ENDERS.lastIndex = from;
  for (let found = ENDERS.exec(text); found; found = ENDERS.exec(text)) {
    const { index } = found;
    const [ender] = found;
    if (ender === '\n') return index;
    CLOSERS.lastIndex = index + 1;
    const end = index + 1 + (CLOSERS.exec(text)?.[0].length ?? 0);
    if ('。！？；'.includes(ender)) return end;
    const window = text.slice(Math.max(0, index + 1 - ABBREVIATION_WINDOW), index + 1);
    if (/\s/.test(text.charAt(end)) && !ABBREVIATION.test(window)) return end;
  }
  return -1;
}

export const plainLine = (text: string): string =>
  text
    .slice(0, READ_FOR_LINE)
    .replace(/^\s*(?:[-*+>]|\d+[.)])\s+/, '')
    .replace(/\*\*|__|~~|`/g, '')
    .replace(/\s+/g, ' ')
    .replace(/^[*_ ]+|[*_ ]+$/g, '')
    .slice(0, LONGEST_LINE);

export const withoutTail = (text: string): string =>
  text.replace(/(?<![\s,;:，；：、.。…!！?？])[\s,;:，；：、.。…!！?？]+$/, '');

export const wordsOf = (text: string): string[] => text.split(/\s+/).filter(Boolean);
