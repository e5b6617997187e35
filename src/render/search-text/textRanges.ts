import { searchTermRanges } from './searchSnippets';

const IGNORED = '.chip, .code-header, button';
const INLINE = new Set(['A', 'STRONG', 'EM', 'S', 'CODE', 'SPAN']);

type Place = { node: Node; offset: number };

function readPage(element: Element): { text: string; places: Place[] } {
  let text = '';
  const places: Place[] = [];
  const add = (sign: string, node: Node, offset: number) => {
    const isBlank = /\s/.test(sign);
    if (isBlank && text.endsWith(' ')) return;
    text += isBlank ? ' ' : sign;
    places.push({ node, offset });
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
  return { text, places };
}

export function textRanges(element: Element, words: string): Range[] {
  const { text, places } = readPage(element);
  return searchTermRanges(text, [words.replace(/\s+/g, ' ')]).flatMap(([start, end]) => {
    const [first, last] = [places[start], places[end - 1]];
    if (!first || !last) return [];
    const range = document.createRange();
    range.setStart(first.node, first.offset);
    range.setEnd(last.node, last.offset + 1);
    return [range];
  });
}
