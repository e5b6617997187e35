import { setCodeAside } from './codeParts';
import { formulasAsText } from './formulas';
import { htmlTag, htmlToMarkdown, markdownLink } from './htmlToMarkdown';
import { SetAside } from './placeholders';

/** YAML front matter. Markdown would show it as one large heading. */
const FRONT_MATTER = /^---\n([\w-]+:.*\n(?:.+\n)*?)---[ \t]*(?=\n|$)/;
const COMMENT = /<!--(?:(?!-->)[\s\S])*(?:-->)?/g;
const PICTURE = /<img\s[^<>]*>/gi;
const HEADING = /<h([1-6])(?:\s[^<>]*)?>((?:(?!<\/?h[1-6])[\s\S])*)<\/h\1\s*>/gi;
const LINE = htmlTag('hr');
const FRAMES = htmlTag('picture|source');

/**
 * Matches URLs, which must not be changed: some sites render a formula that is part of a picture's URL.
 * \ue130 ends a URL, because it starts a placeholder for code.
 */
const ADDRESS = /(?<=\]\(|src=["'])https?:\/\/(?:[^\s()"'\ue130]|\([^\s()"'\ue130]*\))+/gi;

function attribute(tag: string, name: string): string {
  const found = new RegExp(`\\s${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)'|([^\\s"'<>]+))`, 'i').exec(tag);
  return found?.[1] ?? found?.[2] ?? found?.[3] ?? '';
}

const pictureOf = (tag: string) => {
  const address = attribute(tag, 'src');
  return address && `!${markdownLink(address, attribute(tag, 'alt').replace(/[[\]\n]/g, ' ') || ' ')}`;
};

const headingOf = (_: string, level: string, words: string) =>
  `\n\n${'#'.repeat(Number(level))} ${words
    .replace(/<br\s*\/?>/gi, ' ')
    .replace(/\s+/g, ' ')
    .trim()}\n\n`;

export function fileMarkdown(written: string): string {
  const text = written.replace(FRONT_MATTER, '```yaml\n$1```');
  if (!/[<$]|\\[([]/.test(text)) return text;
  const aside = new SetAside();
  const words = setCodeAside(text, aside).replace(ADDRESS, (address) => aside.put(address, 'QELCODE'));
  const prose = formulasAsText(words)
    .replace(COMMENT, '')
    .replace(PICTURE, pictureOf)
    .replace(HEADING, headingOf)
    .replace(LINE, '\n\n---\n\n')
    .replace(FRAMES, '');
  return aside.restore(htmlToMarkdown(prose));
}
