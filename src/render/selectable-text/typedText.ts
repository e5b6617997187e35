import { withoutHidden } from '@/lib/hiddenCharacters';
import { hostToShow } from '../links/hostToShow';
import { WITH_SCHEME } from '../links/webAddress';
import { type MarkdownElement, makeElement, textChunks, textElement } from '../markdown/markdownElement';

const ADDRESSES = new RegExp(`(${WITH_SCHEME})`, 'i');

/** Elements of a text that a user has typed: no markdown, but links for URLs. */
export function typedText(text: string): MarkdownElement[] {
  const children: MarkdownElement[] = [];
  // `split` with a group returns words and addresses in turn.
  for (const [index, part] of withoutHidden(text).split(ADDRESSES).entries()) {
    if (index % 2) {
      const host = hostToShow(part, part);
      const words = textElement(host ? `${part} (${host})` : part);
      children.push(makeElement('link', children.length, { attributes: { href: part }, children: [words] }));
    } else if (part) {
      for (const content of textChunks(part))
        children.push(makeElement('text', children.length, { content }));
    }
  }
  return [makeElement('textgroup', 0, { children })];
}
