import { memo, type ReactNode, use, useEffect, useRef } from 'react';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import {
  MessageTextSelectionContext,
  MessageTextSelectionRowContext,
} from '@/render/selectable-text/textSelectionContext';
import { allowSelectionAcrossElements } from './allowSelectionAcrossElements';
import { markdownClass } from './markdownClass';
import type { MarkdownBodyProps } from './markdownDrawing';
import { isSameText, PageText, type PageTextProps } from './PageText';
import { RuledElement } from './RuledElement';
import { useSearchMarks } from './useSearchMarks';

/**
 * Blocks are grouped, so that a long growing text compares and lays out a few groups instead of hundreds of
 * blocks.
 */
const BLOCKS_PER_GROUP = 24;

/**
 * Neighbouring elements that plain HTML can show are rendered as one `PageText`. Elements with a rule, such
 * as code, get React views in between.
 */
export function MarkdownBody({ elements, styles, selectable, ...drawing }: MarkdownBodyProps) {
  const text = useRef<HTMLDivElement>(null);
  useSearchMarks(text);
  useEffect(allowSelectionAcrossElements, []);
  const menu = use(MessageTextSelectionContext);
  const row = use(MessageTextSelectionRowContext);
  const groups: ReactNode[] = [];
  for (let start = 0; start < elements.length; start += BLOCKS_PER_GROUP) {
    groups.push(
      <Group key={start} elements={elements.slice(start, start + BLOCKS_PER_GROUP)} {...drawing} />,
    );
  }
  return (
    <div
      ref={text}
      data-row={row}
      className={`${markdownClass(styles)}${selectable ? ' selectable' : ''}`}
      // While the user selects text, the list must not scroll.
      onPointerMove={({ buttons }) => buttons && selectable && menu?.onInteract?.()}
    >
      {groups}
    </div>
  );
}

const Group = memo(({ elements, rules, ...drawing }: PageTextProps) => {
  const parts: ReactNode[] = [];
  let textElements: MarkdownElement[] = [];
  const endTextElements = () => {
    const [first] = textElements;
    if (first) parts.push(<PageText key={first.key} elements={textElements} rules={rules} {...drawing} />);
    textElements = [];
  };
  for (const element of elements) {
    if (element.type in rules) {
      endTextElements();
      parts.push(<RuledElement key={element.key} element={element} rules={rules} />);
    } else textElements.push(element);
  }
  endTextElements();
  return <div>{parts}</div>;
}, isSameText);
