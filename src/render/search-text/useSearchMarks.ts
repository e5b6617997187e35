import { type RefObject, use, useEffect } from 'react';
import { addPageStyles } from '../addPageStyles';
import { MessageTextSelectionRowContext } from '../selectable-text/textSelectionContext';
import { SearchHitContext } from './searchHitContext';
import { SEARCH_MARK_STYLE } from './searchHits';
import { searchTermRanges } from './searchSnippets';

const SEARCH_MARKS = 'search-hit';

/** Their look comes with the first of them: for its sake the browser styles every new element of a page twice. */
function beginMarks(): Highlight {
  const marks = new Highlight();
  CSS.highlights.set(SEARCH_MARKS, marks);
  const { color, backgroundColor } = SEARCH_MARK_STYLE;
  addPageStyles(`::highlight(${SEARCH_MARKS}) { color: ${color}; background-color: ${backgroundColor}; }`);
  return marks;
}

/** Where the words stand in a part of the page, also across its elements. */
function rangesOf(element: Element, words: string): Range[] {
  const nodes: { node: Node; start: number }[] = [];
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  let text = '';
  while (walker.nextNode()) {
    nodes.push({ node: walker.currentNode, start: text.length });
    text += walker.currentNode.nodeValue ?? '';
  }
  const nodeAt = (place: number) => nodes.findLast(({ start }) => start <= place);
  return searchTermRanges(text, [words]).flatMap(([start, end]) => {
    const [first, last] = [nodeAt(start), nodeAt(end - 1)];
    if (!first || !last) return [];
    const range = document.createRange();
    range.setStart(first.node, start - first.start);
    range.setEnd(last.node, end - last.start);
    return [range];
  });
}

/** Marks the words of a search in the text of the message that was found. The browser paints them over the page. */
export function useSearchMarks(text: RefObject<Element | null>) {
  const hit = use(SearchHitContext);
  const isFound = use(MessageTextSelectionRowContext) === hit?.id;
  const words = isFound ? hit?.query : undefined;
  useEffect(() => {
    if (!words || !text.current || !('highlights' in CSS)) return;
    const marks = CSS.highlights.get(SEARCH_MARKS) ?? beginMarks();
    const ranges = rangesOf(text.current, words);
    for (const range of ranges) marks.add(range);
    return () => {
      for (const range of ranges) marks.delete(range);
    };
  }, [words, text]);
}
