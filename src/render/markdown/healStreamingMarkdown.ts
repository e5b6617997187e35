import { cellCount, DELIMITER_LINE, ENDS_IN_CELL, TABLE_LINE } from './tableRows';

/** After this time without a new piece, a number at the end is taken for what the reply says. */
export const STREAM_SETTLE_MS = 1200;

const FENCES = /^[^\S\n]{0,3}(?:```|~~~)/gm;
const BARE_NUMBER = /^\s*\d{1,3}[.)]?\s*$/;
/** What may still become the beginning of a list, a heading, a quote or a code block. */
const BARE_MARKER =
  /^\s*(?:\d{1,3}[.)]?|[-*+]{1,2}|#{1,6}|>|`{1,2}|\$|(?:[-*+]|\d{1,3}[.)])\s+\[[ x]?\]?)\s*$/i;
/** Up to its first command, a formula holds no word: "$HOME" and "$5 in" begin none. */
const NO_WORD = '(?! [a-z]{2} |[a-z]{4})';
/** A formula on lines of its own, up to the next blank line. */
const HALF_DISPLAYED = new RegExp(
  String.raw`(?:^|\n)[ \t]*(?:\$\$|\\\[)(?:${NO_WORD}(?!\n[ \t]*\n)[^$\\])*(?:\\(?!\])(?:(?!\$\$|\\\]|\n[ \t]*\n)[^])*)?$`,
  'i',
);
const LONGEST_FORMULA = 1000;
const BLOCK_PREFIX = /^\s*(?:(?:[-*+]|\d{1,3}[.)])\s+|#{1,6}\s+|>\s*)/;

/** Whether a text ends in a line that is nothing but a number: that of a coming item, or an answer. */
export const holdsBareNumber = (text: string): boolean =>
  BARE_NUMBER.test(text.slice(text.lastIndexOf('\n') + 1));

type Options = {
  /** Nothing has come for a while. */
  settled?: boolean;
};

/** Closes or hides what is half-written at the end of a live reply, so that no raw signs flash by. */
export function healStreamingMarkdown(text: string, { settled = false }: Options = {}): string {
  if (!text.trim() || isInsideFence(text)) return text;
  const last = text.slice(-LONGEST_FORMULA);
  const halfFormula = /\$\$|\\\[/.test(last) ? HALF_DISPLAYED.exec(last) : null;
  if (halfFormula) return text.slice(0, text.length - halfFormula[0].length);
  const lastFull = text.trimEnd();
  const start = lastFull.lastIndexOf('\n') + 1;
  const end = text.indexOf('\n', start);
  const isLast = end === -1;
  const line = isLast ? text.slice(start) : text.slice(start, end);

  if (TABLE_LINE.test(line)) return healTable(text, start, line, isLast);
  if (!isLast) return text;
  if (BARE_MARKER.test(line)) {
    return settled && BARE_NUMBER.test(line) ? text : text.slice(0, Math.max(0, start - 1));
  }
  const healed = healLine(line);
  return BARE_MARKER.test(healed) ? text.slice(0, Math.max(0, start - 1)) : text.slice(0, start) + healed;
}

const isInsideFence = (text: string) =>
  (text.includes('```') || text.includes('~~~')) && (text.match(FENCES)?.length ?? 0) % 2 === 1;

/** A table shows from its second line on, and its rows when they are complete. */
function healTable(text: string, lastStart: number, lastLine: string, isLast: boolean): string {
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
  const isWhole = ENDS_IN_CELL.test(cells) && cellCount(lastLine) >= cellCount(head);
  const isHalfRow = lines.length > 2 && isLast && !isWhole;
  return isHalfRow ? text.slice(0, lastStart - 1) : text;
}

const HALF_IMAGE = /!\[[^[\]\n]*(?:\](?:\([^)\s]*)?)?$/;
/** Addresses may hold pairs of brackets. */
const HALF_LINK = /\[([^[\]\n]*)(?:\]\((?:[^()\s]|\([^()\s]*\))*(?:\([^()\s]*)?)?$/;
const BEGUN = String.raw`(?:${NO_WORD}[^$\n\\])*(?:\\[^$\n]*)?`;
/** "$5" is a price, "CO$_2" none. */
const HALF_FORMULA = new RegExp(
  [
    String.raw`(?<![\w\\$])\$\$?(?!\s|\$|\d[^\\^]*$)${BEGUN}$`,
    String.raw`(?<=[a-z)])\$$`,
    String.raw`(?<!\\)\$[_^]${BEGUN}$`,
    String.raw`(?<!\\)\\(?:\((?:(?!\\\))[^\n])*)?$`,
  ].join('|'),
  'i',
);
/** They begin or end something: which, the next letters tell. Long runs of them are looked at only once. */
const LAST_MARKS = /(?:(?<=^|[^*\\]|\\\*)\*+|(?<=^|[^~\\]|\\~)~+)$/;

const LONGEST_HALF = 2000;

function withoutLoneSurrogates(text: string): string {
  const end = Math.max(0, text.length - LONGEST_HALF);
  const last = text.slice(end).replace(HALF_FORMULA, '').replace(HALF_IMAGE, '');
  return text.slice(0, end) + last.replace(HALF_LINK, '$1');
}

function healLine(line: string): string {
  const prefix = BLOCK_PREFIX.exec(line)?.[0] ?? '';
  const words = line.slice(prefix.length);
  const ticks = [...words.matchAll(/`+/g)].filter(([run]) => run.length === 1);
  const codeStart = ticks.length % 2 ? ticks.at(-1)?.index : undefined;
  const code = codeStart === undefined ? '' : words.slice(codeStart + 1);
  const before = withoutLoneSurrogates(words.slice(0, codeStart));
  const prose = code ? before : before.replace(LAST_MARKS, '');
  const closing = openMarks(prose).reverse().join('');
  if (code) return `${prefix}${prose}\`${code.trimEnd()}\`${closing}`;
  return prefix + (closing ? prose.trimEnd() + closing : prose);
}

/** What a run of marks stands for. */
const MARKS: Readonly<Record<string, readonly string[]>> = {
  '*': ['*'],
  '**': ['**'],
  '***': ['**', '*'],
  '~~': ['~~'],
};

/** The marks of emphasis that were opened and not closed, in their order. */
function openMarks(text: string): string[] {
  const prose = text.replace(/`[^`]*`/g, (code) => ' '.repeat(code.length));
  const open: string[] = [];
  for (const { 0: run, index } of prose.matchAll(/(?<!\\)\*+|~~/g)) {
    const before = prose[index - 1] ?? ' ';
    const after = prose[index + run.length] ?? ' ';
    for (const mark of MARKS[run] ?? []) {
      const opened = open.lastIndexOf(mark);
      if (/\S/.test(before) && opened !== -1) open.splice(opened, 1);
      else if (/\S/.test(after)) open.push(mark);
    }
  }
  return open;
}
