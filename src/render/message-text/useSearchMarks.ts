import { type RefObject, use, useEffect } from 'react';
import { nextFrame } from '@/lib/nextFrame';
import { addPageStyles } from '@/render/addPageStyles';
import { SearchHitContext } from '@/render/search-text/searchHitContext';
import { SEARCH_MARK_STYLE } from '@/render/search-text/searchHits';
import { textRanges } from '@/render/search-text/textRanges';
import { MessageTextSelectionRowContext } from '@/render/selectable-text/textSelectionContext';

const SEARCH_MARKS = 'search-hit';

/** The style is added with the first mark: as long as it exists, the browser styles every new element twice. */
function beginMarks(): Highlight {
  const marks = new Highlight();
  CSS.highlights.set(SEARCH_MARKS, marks);
  const { color, backgroundColor } = SEARCH_MARK_STYLE;
  addPageStyles(`::highlight(${SEARCH_MARKS}) { color: ${color}; background-color: ${backgroundColor}; }`);
  return marks;
}

function markWords(text: Element, words: string): () => void {
  const marks = CSS.highlights.get(SEARCH_MARKS) ?? beginMarks();
  let ranges: Range[] = [];
  const unmark = () => {
    for (const range of ranges) marks.delete(range);
  };
  const mark = () => {
    unmark();
    ranges = textRanges(text, words);
    for (const range of ranges) marks.add(range);
  };
  let cancelUpdate = () => {};
  const observer = new MutationObserver(() => {
    cancelUpdate();
    cancelUpdate = nextFrame(mark);
  });
  mark();
  observer.observe(text, { childList: true, characterData: true, subtree: true });
  return () => {
    observer.disconnect();
    cancelUpdate();
    unmark();
  };
}

export function useSearchMarks(text: RefObject<Element | null>) {
  const hit = use(SearchHitContext);
  const isFoundMessage = use(MessageTextSelectionRowContext) === hit?.id;
  const words = isFoundMessage ? hit?.query : undefined;
  useEffect(() => {
    if (words && text.current && 'highlights' in CSS) return markWords(text.current, words);
  }, [words, text]);
}
