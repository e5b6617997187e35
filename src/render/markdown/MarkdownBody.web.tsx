import { memo, type ReactNode, useMemo, useRef } from 'react';
import { useSearchMarks } from '../search-text/useSearchMarks';
import { MarkdownBlocks } from './DomMarkdown';
import { markdownClass } from './markdownClass';
import { ChipContext, DrawingProvider, type MarkdownBodyProps } from './markdownDrawing';
import type { MarkdownElement } from './markdownTree';

/** A long text that grows compares a few groups of blocks, not hundreds of blocks. */
const GROUP = 24;

/** The page itself draws text best: one selects across blocks, and copies and hears it with its form. */
export function MarkdownBody({
  elements,
  chipsOf,
  styles,
  rules,
  selectable,
  onLinkPress,
}: MarkdownBodyProps) {
  const drawing = useMemo(
    () => ({ styles, rules, selectable, onLinkPress }),
    [styles, rules, selectable, onLinkPress],
  );
  const text = useRef<HTMLDivElement>(null);
  useSearchMarks(text);
  const groups: ReactNode[] = [];
  for (let start = 0; start < elements.length; start += GROUP) {
    groups.push(<Group key={start} elements={elements.slice(start, start + GROUP)} />);
  }
  return (
    <DrawingProvider value={drawing}>
      <ChipContext value={chipsOf}>
        <div ref={text} className={`${markdownClass(styles)}${selectable ? ' selectable' : ''}`}>
          {groups}
        </div>
      </ChipContext>
    </DrawingProvider>
  );
}

type GroupProps = { elements: readonly MarkdownElement[] };

const Group = memo(
  ({ elements }: GroupProps) => (
    <div>
      <MarkdownBlocks elements={elements} />
    </div>
  ),
  (before, now) =>
    before.elements.length === now.elements.length &&
    before.elements.every((element, place) => element === now.elements[place]),
);
