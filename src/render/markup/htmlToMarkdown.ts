/** With attributes that have values: in "a<b and c>d" there is no tag. */
export const htmlTag = (names: string) =>
  new RegExp(`</?(?:${names})(?:\\s+[\\w:-]+\\s*=\\s*(?:"[^"]*"|'[^']*'|[^\\s"'<>]+))*\\s*/?>`, 'gi');

const LINE_BREAK = htmlTag('br');
const BLOCK = htmlTag('p|div|li|ul|ol|section|article|header|footer|blockquote');
const DROPPED = htmlTag('u|ins|s|strike|del|mark|sub|sup|span|small|big|font|abbr|tt|kbd|samp|var|wbr');
const MARKS: readonly (readonly [RegExp, string])[] = [
  [htmlTag('b|strong'), '**'],
  [htmlTag('i|em'), '*'],
  [htmlTag('code'), '`'],
];
const PLAIN = '0123456789+-=()n';
const RAISED = '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁼⁽⁾ⁿ';
const LOWERED = '₀₁₂₃₄₅₆₇₈₉₊₋₌₍₎ₙ';
const SMALL_NUMBER = /<(sup|sub)>([\d+=()n-]+)<\/\1>/gi;

/** 10<sup>6</sup> must not become 106. */
const smallNumbers = (text: string): string =>
  text.replace(SMALL_NUMBER, (_, place: string, number: string) => {
    const signs = place.toLowerCase() === 'sup' ? RAISED : LOWERED;
    return number.toLowerCase().replace(/./g, (sign) => signs[PLAIN.indexOf(sign)] ?? sign);
  });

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

const markdownLink = (address: string, label: string) => `[${label || address}](${linkTarget(address)})`;

function brokenLines(line: string): string {
  if (!line.includes('<')) return line;
  // A table row has to stay on its line.
  return line.includes('|')
    ? line.replace(LINE_BREAK, ' ').replace(BLOCK, ' ')
    : line.replace(LINE_BREAK, '  \n').replace(BLOCK, '\n');
}

/** Turns the HTML that models write into markdown. Expects a text without code. */
export function htmlToMarkdown(text: string): string {
  if (!text.includes('<')) return text;
  let result = replaceAnchors(smallNumbers(text), markdownLink).split('\n').map(brokenLines).join('\n');
  for (const [html, mark] of MARKS) result = result.replace(html, mark);
  return result.replace(DROPPED, '');
}
