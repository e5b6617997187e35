import { type MouseEvent, memo, useLayoutEffect, useMemo, useRef } from 'react';
import { createPortal } from 'react-dom';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { CITE_SCHEME } from '@/render/markup/citationLinks';
import type { MarkdownBodyProps } from './markdownDrawing';
import { MarkdownPage } from './markdownPage';
import { RuledElement } from './RuledElement';

/** Only for browsers; phones render text with `MessageTextSelection`. */
export type PageTextProps = Omit<MarkdownBodyProps, 'styles' | 'selectable'>;

/**
 * Text in a browser, which can be selected across blocks and copied with its formatting. The DOM is changed
 * directly, because a reply grows many times a second and a selection in it must survive.
 */
export const PageText = memo(({ elements, chipsOf, rules, onLinkPress }: PageTextProps) => {
  const root = useRef<HTMLDivElement>(null);
  // New rules for the same element types, for example when a reply gets its id, keep the DOM and a selection
  // in it.
  const ruledTypes = Object.keys(rules).join(' ');
  const page = useMemo(() => new MarkdownPage(new Set(ruledTypes.split(' '))), [ruledTypes]);
  useLayoutEffect(() => {
    if (root.current) page.draw(root.current, elements, chipsOf);
  }, [page, elements, chipsOf]);

  const press = (event: MouseEvent) => {
    const link = event.target instanceof Element ? event.target.closest('a') : null;
    const target = link?.getAttribute('href') ?? '';
    // Ctrl or Cmd opens a web link in a new tab, but citations have no page of their own.
    const opensNewTab = (event.metaKey || event.ctrlKey) && !target.startsWith(CITE_SCHEME);
    if (!link || opensNewTab) return;
    event.preventDefault();
    onLinkPress(target);
  };
  return (
    <>
      <div ref={root} onClick={press} />
      {/* Elements with a rule are drawn by React, inside the text. */}
      {page
        .hostedIn(elements)
        .map(({ element, path }) =>
          createPortal(<RuledElement element={element} rules={rules} />, page.hostAt(path), path),
        )}
    </>
  );
}, isSameText);

export function isSameText(before: PageTextProps, now: PageTextProps): boolean {
  return (
    before.chipsOf === now.chipsOf &&
    before.rules === now.rules &&
    before.onLinkPress === now.onLinkPress &&
    sameElements(before.elements, now.elements)
  );
}

const sameElements = (one: readonly MarkdownElement[], other: readonly MarkdownElement[]) =>
  one.length === other.length && one.every((element, index) => element === other[index]);
