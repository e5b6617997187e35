import { cellCount, DELIMITER_LINE, ENDS_WITH_BAR, TABLE_LINE } from './tableRows';

/** After this time without new text, a number at the end counts as content, not as the start of a list item. */
export const STREAM_SETTLE_MS = 1200;

const FENCES = /^[^\S\n]{0,3}(?:```|~~~)/gm;
const BARE_NUMBER = /^\s*\d{1,3}[.)]?\s*$/;
/** Characters that may turn out to start a list, heading, quote or code block. */
const BARE_MARKER =
  /^\s*(?:\d{1,3}[.)]?|[-*+]{1,2}|#{1,6}|>|`{1,2}|\$|(?:[-*+]|\d{1,3}[.)])\s+\[[ x]?\]?)\s*$/i;
/** A formula has no ordinary word before its first command, so "$HOME" and "$5 in" aren't formulas. */
const NO_WORD = '(?! [a-z]{2} |[a-z]{4})';
/** An unfinished formula on its own lines. A blank line ends it. */
const HALF_DISPLAYED = new RegExp(
  String.raw`(?:^|\n)[ \t]*(?:\$\$|\\\[)(?:${NO_WORD}(?!\n[ \t]*\n)[^$\\])*(?:\\(?!\])(?:(?!\$\$|\\\]|\n[ \t]*\n)[^])*)?$`,
  'i',
);
const MAX_FORMULA_LENGTH = 1000;
const BLOCK_PREFIX = /^\s*(?:(?:[-*+]|\d{1,3}[.)])\s+|#{1,6}\s+|>\s*)/;

export const holdsBareNumber = (text: string): boolean =>
  BARE_NUMBER.test(text.slice(text.lastIndexOf('\n') + 1));

type Options = {
  /** No new text has arrived for `STREAM_SETTLE_MS`. */
  settled?: boolean;
};

/** Closes or hides unfinished markdown at the end of a growing reply, so that its characters don't flash up. */
export function healStreamingMarkdown(text: string, { settled = false }: Options = {}): string {
  if (!text.trim() || isInsideFence(text)) return text;
  const textEnd = text.slice(-MAX_FORMULA_LENGTH);
  const halfFormula = /\$\$|\\\[/.test(textEnd) ? HALF_DISPLAYED.exec(textEnd) : null;
  if (halfFormula) return text.slice(0, text.length - halfFormula[0].length);
  const textToLastLine = text.trimEnd();
  const start = textToLastLine.lastIndexOf('\n') + 1;
  const end = text.indexOf('\n', start);
  const isUnfinishedLine = end === -1;
  const line = isUnfinishedLine ? text.slice(start) : text.slice(start, end);

  if (TABLE_LINE.test(line)) return healTable(text, start, line, isUnfinishedLine);
  if (!isUnfinishedLine) return text;
  if (BARE_MARKER.test(line)) {
    return settled && BARE_NUMBER.test(line) ? text : text.slice(0, Math.max(0, start - 1));
  }
  const healed = healLine(line);
  return BARE_MARKER.test(healed) ? text.slice(0, Math.max(0, start - 1)) : text.slice(0, start) + healed;
}

const isInsideFence = (text: string) =>
  (text.includes('```') || text.includes('~~~')) && (text.match(FENCES)?.length ?? 0) % 2 === 1;

/** A table is shown once its second line is complete, and each row once it is complete. */
function healTable(text: string, lastStart: number, lastLine: string, isUnfinishedLine: boolean): string {
  let start = lastStart;
  const lines = [lastLine];
  while (start > 0) {
    const before = text.lastIndexOf('\n', start - 2) + 1;
    const line = text.slice(before, start - 1);
    if (!TABLE_LINE.test(line)) break;
    lines.unshift(line);
    start = before;
  }
  const [head = '', delimiter = ''] = lines;
  const isTable =
    lines.length > 1 && DELIMITER_LINE.test(delimiter) && cellCount(head) === cellCount(delimiter);
  if (!isTable) return text.slice(0, Math.max(0, start - 1));
  const cells = lastLine.replace(TABLE_LINE, '');
  const isComplete = ENDS_WITH_BAR.test(cells) && cellCount(lastLine) >= cellCount(head);
  const isHalfRow = lines.length > 2 && isUnfinishedLine && !isComplete;
  return isHalfRow ? text.slice(0, lastStart - 1) : text;
}

const HALF_IMAGE = /!\[[^[\]\n]*(?:\](?:\([^)\s]*)?)?$/;
const HALF_LINK = /\[([^[\]\n]*)(?:\]\((?:[^()\s]|\([^()\s]*\))*(?:\([^()\s]*)?)?$/;
const REST_OF_FORMULA = String.raw`(?:${NO_WORD}[^$\n\\])*(?:\\[^$\n]*)?`;
/** An unfinished formula, but not a price such as "$5". */
const HALF_FORMULA = new RegExp(
  [
    // "the root $\sqrt{2"
    String.raw`(?<![\w\\$])\$\$?(?!\s|\$|\d[^\\^]*$)${REST_OF_FORMULA}$`,
    // "CO$"
    String.raw`(?<=[a-z)])\$$`,
    // "CO$_2"
    String.raw`(?<!\\)\$[_^]${REST_OF_FORMULA}$`,
    // "the root \(x", or only its backslash
    String.raw`(?<!\\)\\(?:\((?:(?!\\\))[^\n])*)?$`,
  ].join('|'),
  'i',
);
/**
 * Emphasis marks at the end of the text: only the next letter decides whether they open or close. The
 * lookbehinds let a long run match only from its start, which keeps the search fast.
 */
const EMPHASIS_AT_END = /(?:(?<=^|[^*\\]|\\\*)\*+|(?<=^|[^~\\]|\\~)~+)$/;

const MAX_CONSTRUCT_LENGTH = 2000;

function withoutHalfConstructs(text: string): string {
  const splitAt = Math.max(0, text.length - MAX_CONSTRUCT_LENGTH);
  const textEnd = text.slice(splitAt).replace(HALF_FORMULA, '').replace(HALF_IMAGE, '');
  return text.slice(0, splitAt) + textEnd.replace(HALF_LINK, '$1');
}

function healLine(line: string): string {
  const prefix = BLOCK_PREFIX.exec(line)?.[0] ?? '';
  const words = line.slice(prefix.length);
  const ticks = [...words.matchAll(/`+/g)].filter(([run]) => run.length === 1);
  const codeStart = ticks.length % 2 ? ticks.at(-1)?.index : undefined;
  const code = codeStart === undefined ? '' : words.slice(codeStart + 1);
  const before = withoutHalfConstructs(words.slice(0, codeStart));
  const prose = code ? before : before.replace(EMPHASIS_AT_END, '');
  const closing = openMarks(prose).reverse().join('');
  if (code) return `${prefix}${prose}\`${code.trimEnd()}\`${closing}`;
  return prefix + (closing ? prose.trimEnd() + closing : prose);
}

const MARKS: Readonly<Record<string, readonly string[]>> = {
  '*': ['*'],
  '**': ['**'],
  '***': ['**', '*'],
  '~~': ['~~'],
};

function openMarks(text: string): string[] {
  const prose = text.replace(/`[^`]*`/g, (code) => ' '.repeat(code.length));
  const open: string[] = [];
  for (const { 0: run, index } of prose.matchAll(/(?<!\\)\*+|~~/g)) {
    const before = prose[index - 1] ?? ' ';
    const after = prose[index + run.length] ?? ' ';
    for (const mark of MARKS[run] ?? []) {
      const openingIndex = open.lastIndexOf(mark);
      if (/\S/.test(before) && openingIndex !== -1) open.splice(openingIndex, 1);
      else if (/\S/.test(after)) open.push(mark);
    }
  }
  return open;
}
