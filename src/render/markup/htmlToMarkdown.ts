const LINE_BREAK = /<br(?:\s[^<>]*|\/)?>/gi;
const BLOCK = /<\/?(?:p|div|li|ul|ol|section|article|header|footer|blockquote)(?:\s[^<>]*)?>/gi;
const DROPPED =
  /<\/?(?:u|ins|s|strike|del|mark|sub|sup|span|small|big|font|abbr|tt|kbd|samp|var|wbr)(?:\s[^<>]*)?\/?>/gi;
const MARKS: readonly (readonly [RegExp, string])[] = [
  [/<\/?(?:b|strong)(?:\s[^<>]*)?>/gi, '**'],
  [/<\/?(?:i|em)(?:\s[^<>]*)?>/gi, '*'],
  [/<\/?code(?:\s[^<>]*)?>/gi, '`'],
];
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
  let result = replaceAnchors(text, markdownLink).split('\n').map(brokenLines).join('\n');
  for (const [tag, mark] of MARKS) result = result.replace(tag, mark);
  return result.replace(DROPPED, '');
}
