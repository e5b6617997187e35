import { protectCode } from './codeParts';
import { formulasAsText } from './formulas';
import { htmlTag, htmlToMarkdown, markdownLink } from './htmlToMarkdown';
import { ProtectedParts } from './placeholders';

/** YAML front matter. Markdown would show it as one large heading. */
const FRONT_MATTER = /^---\n([\w-]+:.*\n(?:.+\n)*?)---[ \t]*(?=\n|$)/;
const COMMENT = /<!--(?:(?!-->)[\s\S])*(?:-->)?/g;
const PICTURE = /<img\s[^<>]*>/gi;
const HEADING = /<h([1-6])(?:\s[^<>]*)?>((?:(?!<\/?h[1-6])[\s\S])*)<\/h\1\s*>/gi;
const RULE = htmlTag('hr');
const PICTURE_WRAPPER = htmlTag('picture|source');

/**
 * Matches URLs, which must not be changed: some sites render a formula that is part of a picture's URL.
 * \ue130 ends a URL, because it starts a placeholder for code.
 */
const URL_IN_MARKUP = /(?<=\]\(|src=["'])https?:\/\/(?:[^\s()"'\ue130]|\([^\s()"'\ue130]*\))+/gi;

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

/** Prepares a markdown file for display: its HTML and formulas become markdown. */
export function fileMarkdown(fileText: string): string {
  const text = fileText.replace(FRONT_MATTER, '```yaml\n$1```');
  if (!/[<$]|\\[([]/.test(text)) return text;
  const protectedParts = new ProtectedParts();
  const withoutCode = protectCode(text, protectedParts).replace(URL_IN_MARKUP, (address) =>
    protectedParts.put(address, 'QELCODE'),
  );
  const prose = formulasAsText(withoutCode)
    .replace(COMMENT, '')
    .replace(PICTURE, pictureOf)
    .replace(HEADING, headingOf)
    .replace(RULE, '\n\n---\n\n')
    .replace(PICTURE_WRAPPER, '');
  return protectedParts.restore(htmlToMarkdown(prose));
}
