import { CITE_SCHEME } from '@/render/markup/citationLinks';
import type { MarkdownElement } from '../markdown/markdownElement';

const isAsciiPunctuation = (code: number) =>
  (code >= 33 && code <= 47) ||
  (code >= 58 && code <= 64) ||
  (code >= 91 && code <= 96) ||
  (code >= 123 && code <= 126);

/** Escapes a text so that it can stand anywhere in markdown. Spaces at its ends are escaped, too. */
export function escapeSelectionMarkdown(text: string): string {
  const characters = [...text];
  return characters
    .map((character, index) => {
      const code = character.codePointAt(0) ?? 0;
      const isAtEdge = index === 0 || index === characters.length - 1;
      return isAtEdge || code === 10 || code === 13 || isAsciiPunctuation(code) ? `&#${code};` : character;
    })
    .join('');
}

export const escapeLinkTarget = (target: string) =>
  target.replaceAll('&', '&amp;').replaceAll('\\', '&#92;').replaceAll('<', '%3C').replaceAll('>', '%3E');

/** Markdown of a citation chip: a small raised link with the site's icon. */
export function citationChip(target: string, label: string, icon = ''): string {
  if (!label) return '';
  const picture = icon ? `![](<${icon.replaceAll('&', '&amp;')}>)&#160;` : '';
  return `[\u00a0^&#160;${picture}${escapeSelectionMarkdown(label)}&#160;^ ](<${target}>)`;
}

const CHIP = String.raw`\[\u00a0\^&#160;(?:!\[\]\(<[^>\n]*>\)&#160;)?[^\]\n]+&#160;\^ \]\(<qelcite://[^>]*>\)`;
const CHIPS_AT_END = new RegExp(`(?:${CHIP})+$`);
const CHIP_BEFORE_BLANK = /&#160;\^ (\]\(<qelcite:\/\/[^>]*>\)(?:\*\*|\*|~~)*)(?=[ \t]|&#32;|&#9;)/g;
const CHIP_IN_SELECTION = /\u00a0\u00a0[^\n]{1,40}?\u00a0[ \u200b]/g;

/**
 * Puts emphasis marks around a text. Citation chips at the end of the text stay outside, because a mark right
 * after a link doesn't close the emphasis.
 */
export function emphasised(mark: string, inner: string): string {
  const chips = CHIPS_AT_END.exec(inner)?.[0] ?? '';
  const text = inner.slice(0, inner.length - chips.length);
  return chips && text && !/\s$/u.test(text) ? mark + text + mark + chips : mark + inner + mark;
}

/** Avoids a double space between a chip and the text that follows. */
export const settleCitationChips = (markdown: string) =>
  markdown.replace(CHIP_BEFORE_BLANK, '&#160;^\u200b$1');

/** Removes chips from a text that the user has selected. */
export const withoutCitationChips = (selected: string) => selected.replace(CHIP_IN_SELECTION, '');

export function citationIds({ attributes: { href }, children }: MarkdownElement): string[] {
  return href?.startsWith(CITE_SCHEME) ? [href.slice(CITE_SCHEME.length)] : children.flatMap(citationIds);
}
