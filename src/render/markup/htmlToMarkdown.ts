import { toSuperOrSubscript } from './superscripts';

/** Attributes must have values, so that "a<b and c>d" isn't a tag. */
const ATTRIBUTES = String.raw`(?:\s+[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'<>]+))*\s*`;

export const htmlTag = (names: string) => new RegExp(`</?(?:${names})${ATTRIBUTES}/?>`, 'gi');

const LINE_BREAK = htmlTag('br');
const BLOCK = htmlTag(
  'p|div|li|ul|ol|section|article|header|footer|blockquote|center|summary|details(?:\\s+open)?|table|thead|tbody|tr|th|td',
);
const TAG_WITHOUT_MARKDOWN = htmlTag(
  'u|ins|s|strike|del|mark|sub|sup|span|small|big|font|abbr|tt|kbd|samp|var|wbr',
);
const MARKDOWN_SIGNS: readonly (readonly [RegExp, string])[] = [
  [htmlTag('b|strong'), '**'],
  [htmlTag('i|em'), '*'],
  [htmlTag('code'), '`'],
];

const SUPER_OR_SUBSCRIPT = /<(sup|sub)>([\d+=()n-]+)<\/\1>/gi;

/** 10<sup>6</sup> must not become 106. */
const withSuperscripts = (text: string): string =>
  text.replace(
    SUPER_OR_SUBSCRIPT,
    (_, tag: string, number: string) =>
      toSuperOrSubscript(number.toLowerCase(), tag.toLowerCase() === 'sup' ? 'sup' : 'sub') ?? number,
  );

const ANCHOR = /<a\s[^<>]*?\bhref\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'<>]+))[^<>]*>/gi;

/** `replace` gets the URL and text of each HTML link; null leaves the link as it is. */
export function replaceAnchors(
  text: string,
  replace: (address: string, label: string) => string | null,
): string {
  if (!/<\/a>/i.test(text)) return text;
  const pieces = text.split(/<\/a>/i);
  const rest = pieces.pop() ?? '';
  const replaced = pieces.map((piece) => {
    const anchor = [...piece.matchAll(ANCHOR)].pop();
    if (!anchor) return `${piece}</a>`;
    const label = piece
      .slice(anchor.index + anchor[0].length)
      .replace(/<[^<>]*>/g, '')
      .trim();
    const link = replace(anchor[1] ?? anchor[2] ?? anchor[3] ?? '', label);
    return link === null ? `${piece}</a>` : piece.slice(0, anchor.index) + link;
  });
  return replaced.join('') + rest;
}

const linkTarget = (address: string) =>
  /[\s()]/.test(address) ? `<${address.replace(/[<>\n]/g, '')}>` : address;

export const markdownLink = (address: string, label: string) =>
  `[${label || address}](${linkTarget(address)})`;

/** A table row must stay on one line. */
const withLineBreaks = (line: string): string =>
  line.includes('|')
    ? line.replace(LINE_BREAK, ' ').replace(BLOCK, ' ')
    : line.replace(LINE_BREAK, '  \n').replace(BLOCK, '\n');

/** An unfinished tag at the end of a growing text, but not "a <b and c". */
const HALF_TAG = /<\/?(?:[a-z]+(?:\s+[a-z-]*(?:=[^<>\n]*)?)?\/?)?$/i;

/** Converts the HTML that models write. Expects a text whose code has been replaced by placeholders. */
export function htmlToMarkdown(text: string, live = false): string {
  if (!text.includes('<')) return text;
  const finished = live ? text.replace(HALF_TAG, '') : text;
  const lines = replaceAnchors(withSuperscripts(finished), markdownLink)
    .split('\n')
    .map(withLineBreaks)
    .join('\n');
  return MARKDOWN_SIGNS.reduce((result, [tag, mark]) => result.replace(tag, mark), lines).replace(
    TAG_WITHOUT_MARKDOWN,
    '',
  );
}
