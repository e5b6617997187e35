import { memo, type ReactNode, use, useEffect, useRef } from 'react';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import {
  MessageTextSelectionContext,
  MessageTextSelectionRowContext,
} from '@/render/selectable-text/textSelectionContext';
import { leaveTextToPointers } from './leaveTextToPointers';
import { markdownClass } from './markdownClass';
import type { MarkdownBodyProps } from './markdownDrawing';
import { PageText, type PageTextProps, sameText } from './PageText';
import { RuledElement } from './RuledElement';
import { useSearchMarks } from './useSearchMarks';

/** A long text that grows compares and lays out a few groups of blocks, not hundreds of blocks. */
const GROUP = 24;

/** Neighbours that the page itself can draw are one text; views of the app stand between. */
export function MarkdownBody({ elements, styles, selectable, ...drawing }: MarkdownBodyProps) {
  const text = useRef<HTMLDivElement>(null);
  useSearchMarks(text);
  useEffect(leaveTextToPointers, []);
  const menu = use(MessageTextSelectionContext);
  const row = use(MessageTextSelectionRowContext);
  const groups: ReactNode[] = [];
  for (let start = 0; start < elements.length; start += GROUP) {
    groups.push(<Group key={start} elements={elements.slice(start, start + GROUP)} {...drawing} />);
  }
  return (
    <div
      ref={text}
      data-row={row}
      className={`${markdownClass(styles)}${selectable ? ' selectable' : ''}`}
      // Whoever selects wants the text to stay in its place.
      onPointerMove={({ buttons }) => buttons && selectable && menu?.onInteract?.()}
    >
      {groups}
    </div>
  );
}

const Group = memo(({ elements, rules, ...drawing }: PageTextProps) => {
  const parts: ReactNode[] = [];
  let run: MarkdownElement[] = [];
  const endRun = () => {
    const [first] = run;
    if (first) parts.push(<PageText key={first.key} elements={run} rules={rules} {...drawing} />);
    run = [];
  };
  for (const element of elements) {
    if (element.type in rules) {
      endRun();
      parts.push(<RuledElement key={element.key} element={element} rules={rules} />);
    } else run.push(element);
  }
  endRun();
  return <div>{parts}</div>;
}, sameText);
