import { searchTermRanges } from './searchSnippets';

const IGNORED = '.chip, .code-header, button';
const INLINE = new Set(['A', 'STRONG', 'EM', 'S', 'CODE', 'SPAN']);

type TextPosition = { node: Node; offset: number };

/** The text of an element in the browser, and the position of each character in the DOM. */
function readElement(element: Element): { text: string; positions: TextPosition[] } {
  let text = '';
  const positions: TextPosition[] = [];
  const add = (character: string, node: Node, offset: number) => {
    const isBlank = /\s/.test(character);
    if (isBlank && text.endsWith(' ')) return;
    text += isBlank ? ' ' : character;
    positions.push({ node, offset });
  };
  const read = (node: Node) => {
    if (node instanceof Text) {
      for (let offset = 0; offset < node.data.length; offset += 1)
        add(node.data.charAt(offset), node, offset);
    } else if (node instanceof Element && !node.matches(IGNORED)) {
      const isInline = INLINE.has(node.tagName);
      if (!isInline) add(' ', node, 0);
      for (const child of node.childNodes) read(child);
      if (!isInline) add(' ', node, 0);
    }
  };
  read(element);
  return { text, positions };
}

/** Finds words in an element. They may extend across several nodes. */
export function textRanges(element: Element, words: string): Range[] {
  const { text, positions } = readElement(element);
  return searchTermRanges(text, [words.replace(/\s+/g, ' ')]).flatMap(([start, end]) => {
    const [first, last] = [positions[start], positions[end - 1]];
    if (!first || !last) return [];
    const range = document.createRange();
    range.setStart(first.node, first.offset);
    range.setEnd(last.node, last.offset + 1);
    return [range];
  });
}
