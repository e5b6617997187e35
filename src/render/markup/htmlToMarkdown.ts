import { smallSigns } from './smallSigns';
import { hideSpokenTags, showSpokenTags } from './spokenTags';

/** With attributes that have values: in "a<b and c>d" there is no tag. */
const ATTRIBUTES = String.raw`(?:\s+[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'<>]+))*\s*`;

export const htmlTag = (names: string) => new RegExp(`</?(?:${names})${ATTRIBUTES}/?>`, 'gi');

const BLOCKS = 'p|div|li|ul|ol|section|article|header|footer|blockquote';
const DROPPED = 'u|ins|s|strike|del|mark|sub|sup|span|small|big|font|abbr|tt|kbd|samp|var';
const MARKS = [
  ['b|strong', '**'],
  ['i|em', '*'],
  ['code', '`'],
] as const;
const PAIRED = [BLOCKS, DROPPED, ...MARKS.map(([names]) => names)].join('|');
const PAIRED_TAG = new RegExp(`<(/?)(${PAIRED})${ATTRIBUTES}>`, 'gi');

/** One stands alone, but people also speak of "the <br> tag". */
const LINE_BREAK = new RegExp(`${htmlTag('br').source}(?! (?:tag|element)|[ ]?(?:标签|標籤|元素))`, 'gi');
const BLOCK = htmlTag(BLOCKS);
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

const QUOTE_MARKS = /^(?:[ \t]*>)+ ?/;

function brokenLines(line: string): string {
  if (!line.includes('<')) return line;
  // A table row has to stay on its line.
  if (line.includes('|')) return line.replace(LINE_BREAK, ' ').replace(BLOCK, ' ');
  // What is quoted would else go on as words of the assistant.
  const lineEnd = `\n${QUOTE_MARKS.exec(line)?.[0] ?? ''}`;
  return line.replace(LINE_BREAK, `  ${lineEnd}`).replace(BLOCK, lineEnd);
}

/** Turns the HTML that models write into markdown. Expects a text without code. */
export function htmlToMarkdown(text: string, live = false): string {
  if (!text.includes('<')) return text;
  const markup = hideSpokenTags(text, PAIRED_TAG, live);
  let result = replaceAnchors(smallNumbers(markup), markdownLink).split('\n').map(brokenLines).join('\n');
  result = result.replace(BESIDE_GAP, '');
  for (const { opening, closing, mark } of MARK_TAGS)
    result = result.replace(opening, `$1${mark}`).replace(closing, `${mark}$1`);
  return showSpokenTags(result.replace(WITHOUT_SIGN, ''));
}
