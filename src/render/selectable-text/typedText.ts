import { type MarkdownElement, makeElement } from '../markdown/markdownTree';

/** Up to the next blank or bracket, those of Chinese texts included. */
const WEB_ADDRESS = /(https?:\/\/[^\s<>()（）「」【】]+)/;

/** Words and addresses in turn, beginning with words, which may be empty. */
export const splitAtAddresses = (text: string): string[] => text.split(WEB_ADDRESS);

/** Text as it was typed, with its web addresses as links. */
export function typedText(text: string): MarkdownElement[] {
  const parts = splitAtAddresses(text).map((part, place) => {
    const words = makeElement('text', place, { content: part });
    return place % 2 ? makeElement('link', place, { attributes: { href: part }, children: [words] }) : words;
  });
  return [
    makeElement('textgroup', 0, {
      children: parts.filter(({ content, children }) => content || children.length),
    }),
  ];
}
