import { CELL_LINE_END } from '@/render/markdown/tableRows';
import { tablesToMarkdown } from './htmlTables';
import { smallSigns } from './smallSigns';
import { hideSpokenTags, showSpokenTags } from './spokenTags';

/** With attributes that have values: in "a<b and c>d" there is no tag. */
const ATTRIBUTES = String.raw`(?:\s+[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'<>]+))*\s*`;

export const htmlTag = (names: string) => new RegExp(`</?(?:${names})${ATTRIBUTES}/?>`, 'gi');

const BLOCKS = 'p|div|li|ul|ol|section|article|header|footer|blockquote|center|summary';
const DROPPED = 'u|ins|s|strike|del|mark|sub|sup|span|small|big|font|abbr|tt|kbd|samp|var';
const MARKS = [
  ['b|strong', '**'],
  ['i|em', '*'],
  ['code', '`'],
] as const;
const PAIRED = [BLOCKS, DROPPED, ...MARKS.map(([names]) => names)].join('|');
const PAIRED_TAG = new RegExp(`<(/?)(${PAIRED})${ATTRIBUTES}>`, 'gi');

/** People also speak of "the <br> tag". */
const IS_MEANT = '(?! (?:tag|element)|[ ]?(?:标签|標籤|元素))';
const LINE_BREAK = new RegExp(htmlTag('br').source + IS_MEANT, 'gi');
/** Goes around several paragraphs, so at the edge of a line or beside other tags. What can be folded away is shown. */
const DETAILS_TAG = `/?details(?:\\s+open)?${ATTRIBUTES}>`;
const DETAILS = new RegExp(
  `<(?:(?<=^[ \\t>]*<)${DETAILS_TAG}${IS_MEANT}|${DETAILS_TAG}(?=[ \\t]*(?:<|$)))`,
  'gi',
);
const BLOCK = htmlTag(BLOCKS);
const CELL_LINE_ENDS = new RegExp(`${CELL_LINE_END}[${CELL_LINE_END} ]*`, 'g');
const WITHOUT_SIGN = htmlTag(`${DROPPED}|wbr`);
/** Blanks between a mark and its words would keep it from being one. */
const MARK_TAGS = MARKS.map(([names, mark]) => ({
  opening: new RegExp(`<(?:${names})${ATTRIBUTES}>(\\s*)`, 'gi'),
  closing: new RegExp(`(?<!\\s)(\\s*)</(?:${names})\\s*>`, 'gi'),
  mark,
}));

const MARKING = MARKS.map(([names]) => names).join('|');
/** No mark reaches over a blank line: a tag beside one marks nothing. */
const BESIDE_GAP = new RegExp(
  `<(?:${MARKING})${ATTRIBUTES}>(?=[ \\t]*(?:\\n[ \\t]*\\n|$))|</(?:${MARKING})\\s*>(?<=(?:^|\\n[ \\t]*\\n)[ \\t]*</[^<>]*>)`,
  'gi',
);

const SMALL_NUMBER = /<(sup|sub)>([\d+=()n-]+)<\/\1>/gi;

/** 10<sup>6</sup> must not become 106. */
const smallNumbers = (text: string): string =>
  text.replace(
    SMALL_NUMBER,
    (_, place: string, number: string) =>
      smallSigns(number.toLowerCase(), place.toLowerCase() === 'sup' ? 'sup' : 'sub') ?? number,
  );

const ANCHOR = /<a\s[^<>]*?\bhref\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'<>]+))[^<>]*>/gi;

/** Replaces HTML links by what `replace` makes of their address and text; null leaves one as written. */
export function replaceAnchors(
  text: string,
  replace: (address: string, label: string) => string | null,
): string {
  if (!/<\/a>/i.test(text)) return text;
  const pieces = text.split(/<\/a>/i);
  const rest = pieces.pop() ?? '';
  const replaced = pieces.map((piece) => {
    const anchor = [...piece.matchAll(ANCHOR)].pop();
    const inside = piece.slice(anchor ? anchor.index + anchor[0].length : 0);
    if (!anchor || /\n\s*\n/.test(inside)) return `${piece}</a>`;
    const label = inside.replace(/<[^<>]*>/g, '').trim();
    const link = replace(anchor[1] ?? anchor[2] ?? anchor[3] ?? '', label);
    return link === null ? `${piece}</a>` : piece.slice(0, anchor.index) + link;
  });
  return replaced.join('') + rest;
}

const linkTarget = (address: string) =>
  /[\s()]/.test(address) ? `<${address.replace(/[<>\n]/g, '')}>` : address;

export const markdownLink = (address: string, label: string) =>
  `[${label || address}](${linkTarget(address)})`;

/** Of a quote, or of an item in a list. */
const LINE_BEGIN = /^(?:(?:[ \t]*>)+ ?| {1,3}(?! ))/;

/** A row of a table has to stay on its line. */
const brokenRow = (row: string) =>
  [LINE_BREAK, DETAILS, BLOCK]
    .reduce((words, tag) => words.replace(tag, CELL_LINE_END), row)
    .replace(CELL_LINE_ENDS, CELL_LINE_END);

function brokenLines(line: string): string {
  if (!line.includes('<')) return line;
  if (line.includes('|')) return brokenRow(line);
  // What is quoted would else go on as words of the assistant.
  const lineEnd = `\n${LINE_BEGIN.exec(line)?.[0] ?? ''}`;
  return line.replace(LINE_BREAK, `  ${lineEnd}`).replace(DETAILS, lineEnd).replace(BLOCK, lineEnd);
}

const NAMES = [PAIRED, 'a|br|wbr|details|table'].join('|').split('|');
const HALF_TAG = /^<\/?([a-z]*)((?:\s+[\w:-]+=(?:"[^"]*"?|'[^']*'?|[^\s"']*))*\s*[\w:-]*\/?)$/i;
const LONGEST_TAG = 300;

/** The tag at the end of a growing text, unless it turns out to be none: "a < b". */
function withoutHalfTag(text: string): string {
  const start = text.lastIndexOf('<');
  const half = start < 0 || text.length - start > LONGEST_TAG ? null : HALF_TAG.exec(text.slice(start));
  if (!half) return text;
  const [, written = '', attributes] = half;
  const name = written.toLowerCase();
  const isTag = attributes ? NAMES.includes(name) : NAMES.some((known) => known.startsWith(name));
  return isTag ? text.slice(0, start) : text;
}

/** Turns the HTML that models write into markdown. Expects a text without code. */
export function htmlToMarkdown(text: string, live = false): string {
  if (!text.includes('<')) return text;
  const whole = live ? withoutHalfTag(text) : text;
  const markup = hideSpokenTags(tablesToMarkdown(whole, live), PAIRED_TAG, live);
  let result = replaceAnchors(smallNumbers(markup), markdownLink).split('\n').map(brokenLines).join('\n');
  result = result.replace(BESIDE_GAP, '');
  for (const { opening, closing, mark } of MARK_TAGS)
    result = result.replace(opening, `$1${mark}`).replace(closing, `${mark}$1`);
  return showSpokenTags(result.replace(WITHOUT_SIGN, ''));
}
