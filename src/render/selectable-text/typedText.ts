import { asDrawn } from '@/lib/lineOrder';
import { BLANK_LETTERS } from '@/lib/textGaps';
import { linkWords, SITE_BEFORE_WORDS, siteBeside } from '../links/linkPlace';
import { type MarkdownElement, makeElement, textElement, textPieces } from '../markdown/markdownTree';

const BREAKS = `\\s${BLANK_LETTERS}<>()（）「」【】，。；：！？、“”`;
/** Some pages have brackets in their names. */
const IN_BRACKETS = `\\([^${BREAKS}]*\\)`;
/** Up to the next blank, open bracket or Chinese mark. What ends a sentence isn't a part of it. */
const WEB_ADDRESS = new RegExp(
  `(https?://${SITE_BEFORE_WORDS}|https?://(?:[^${BREAKS}]|${IN_BRACKETS})*(?:[^${BREAKS}.,;:!?'"]|${IN_BRACKETS}))`,
);

/** Words and addresses in turn, beginning with words, which may be empty. */
export const splitAtAddresses = (text: string): string[] => text.split(WEB_ADDRESS);

/** "www.bank.com/?to=https://…" leads to what comes last. */
const BEGUN_ADDRESS = /\.[a-z][!-~]*$/i;

/** Text as it was typed, with its web addresses as links. */
export function typedText(text: string): MarkdownElement[] {
  const children: MarkdownElement[] = [];
  const parts = splitAtAddresses(asDrawn(text));
  for (const [place, part] of parts.entries()) {
    if (place % 2) {
      const words = linkWords(part);
      const [begun = ''] = BEGUN_ADDRESS.exec(parts[place - 1] ?? '') ?? [];
      const site = siteBeside(words, part, (side) => (side < 0 ? begun : ''));
      const attributes = { href: part, ...(site && { site }) };
      children.push(makeElement('link', children.length, { attributes, children: [textElement(words)] }));
      if (site) children.push(makeElement('site', children.length, { attributes }));
    } else if (part) {
      for (const content of textPieces(part))
        children.push(makeElement('text', children.length, { content }));
    }
  }
  return [makeElement('textgroup', 0, { children })];
}
