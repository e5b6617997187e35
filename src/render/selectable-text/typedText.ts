import { asDrawn, begunFromLeft } from '@/lib/lineOrder';
import { BLANK_LETTERS } from '@/lib/textGaps';
import { ADDRESS_BEFORE_WORDS, ANOTHER_BEGINS, linkWords, siteBeside } from '../links/linkPlace';
import { type MarkdownElement, makeElement, textElement, textPieces } from '../markdown/markdownElement';

const NOT_IN_IT = `(?![${BLANK_LETTERS}]|${ANOTHER_BEGINS})`;
/** Of an address. Letters may be those of any script, some pages have brackets in their names, and others dashes. */
const SIGN = `${NOT_IN_IT}[\\p{L}\\p{M}\\p{N}\\p{Cf}\\-\\/.,:;!?#&=%+@$_~*'·・–]`;
const IN_BRACKETS = `\\((?:${SIGN})*\\)|\\[(?:${SIGN})*\\]`;
/** What ends a sentence, or a mark around the address, isn't a part of it. */
const LAST_SIGN = `${NOT_IN_IT}[\\p{L}\\p{M}\\p{N}\\-\\/#&=%+@$_]`;
const WEB_ADDRESS = new RegExp(
  `(https?://${ADDRESS_BEFORE_WORDS}|https?://(?:${SIGN}|${IN_BRACKETS})*(?:${LAST_SIGN}|${IN_BRACKETS}))`,
  'u',
);

/** "www.bank.com/?to=https://…" leads to what comes last. */
const BEGUN_ADDRESS = /\.[a-z][!-~]*$/i;
/** Some signs that end an address pass for its dots and strokes. */
const SIGNS_BEHIND = /^[^\0-\x7f].?/s;

/** Text as it was typed, with its web addresses as links. */
export function typedText(text: string): MarkdownElement[] {
  const children: MarkdownElement[] = [];
  // Words and addresses in turn.
  const parts = begunFromLeft(asDrawn(text)).split(WEB_ADDRESS);
  for (const [place, part] of parts.entries()) {
    if (place % 2) {
      const words = linkWords(part);
      const [begun = ''] = BEGUN_ADDRESS.exec(parts[place - 1] ?? '') ?? [];
      const [behind = ''] = SIGNS_BEHIND.exec(parts[place + 1] ?? '') ?? [];
      const site = siteBeside(words, part, (side) => (side < 0 ? begun : behind));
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
