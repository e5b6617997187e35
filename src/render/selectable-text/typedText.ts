import { withoutHidden } from '@/lib/hiddenCharacters';
import { signsInSight } from '@/lib/namesSite';
import { endsInAddress, linkWords, siteBeside } from '../links/linkPlace';
import { WITH_SCHEME } from '../links/webAddress';
import { type MarkdownElement, makeElement, textElement, textPieces } from '../markdown/markdownElement';

const ADDRESSES = new RegExp(`(${WITH_SCHEME})`, 'u');

/** Some signs that end an address pass for its dots and strokes. */
const SIGNS_BEHIND = /^[^\0-\x7f].?/s;
const HAS_NO_GAP = /^[!-~]*$/;

/** What is seen right behind a link. Two that run on read as one, and the second may be any site's. */
const signsBehind = (between = '', nextLink = ''): string =>
  nextLink && HAS_NO_GAP.test(between) ? nextLink : (SIGNS_BEHIND.exec(between)?.[0] ?? '');

/** Text as it was typed, with its web addresses as links. */
export function typedText(text: string): MarkdownElement[] {
  const children: MarkdownElement[] = [];
  // Words and addresses in turn.
  const parts = withoutHidden(text).split(ADDRESSES);
  for (const [place, part] of parts.entries()) {
    if (place % 2) {
      const words = linkWords(part);
      const before = signsInSight(parts.slice(Math.max(0, place - 2), place).join(''));
      const begun = endsInAddress(before) ? before : '';
      const behind = signsBehind(parts[place + 1], parts[place + 2]);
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
