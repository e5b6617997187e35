import { asDrawn } from '@/lib/lineOrder';
import { BLANK_LETTERS } from '@/lib/textGaps';
import { linkWords, siteBeside } from '../links/linkPlace';
import { type MarkdownElement, makeElement, textElement, textPieces } from '../markdown/markdownTree';

const BREAKS = `\\s${BLANK_LETTERS}<>()（）「」【】，。；：！？、“”`;
/** Some pages have brackets in their names. */
const IN_BRACKETS = `\\([^${BREAKS}]*\\)`;
/** Up to the next blank, open bracket or Chinese mark. What ends a sentence isn't a part of it. */
const WEB_ADDRESS = new RegExp(
  `(https?://(?:[^${BREAKS}]|${IN_BRACKETS})*(?:[^${BREAKS}.,;:!?'"]|${IN_BRACKETS}))`,
);

/** Words and addresses in turn, beginning with words, which may be empty. */
export const splitAtAddresses = (text: string): string[] => text.split(WEB_ADDRESS);

/** Text as it was typed, with its web addresses as links. */
export function typedText(text: string): MarkdownElement[] {
  const children: MarkdownElement[] = [];
  for (const [place, part] of splitAtAddresses(asDrawn(text)).entries()) {
    if (place % 2) {
      const words = linkWords(part);
      const site = siteBeside(words, part);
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
