import { useEffect, useRef } from 'react';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { addPageStyles } from '../addPageStyles';
import type { CodeAreaProps } from './CodeArea';
import { CODE_FONT } from './codeFont';
import { CODE_HEIGHT, NEAR_END } from './codeWindow';
import { HighlightedLines } from './HighlightedLines';
import { darkCode, lightCode } from './highlightColours';

addPageStyles(`
.code-window { max-height: ${CODE_HEIGHT}px; overflow: auto; }
.code-text { margin: 0; padding: 10px; white-space: pre; tab-size: 4; user-select: text; font-family: ${CODE_FONT}; }`);

/** One element scrolls both ways here: the browser handles a wheel and keys by itself. */
export function CodeArea({ code, lang, isLight }: CodeAreaProps) {
  const { fontScale } = useTheme();
  const colours = isLight ? lightCode : darkCode;
  const area = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLPreElement>(null);
  const atEnd = useRef(true);

  useEffect(() => {
    const [window, text] = [area.current, content.current];
    if (!window || !text) return;
    let shown = false;
    const observer = new ResizeObserver(() => {
      // Finished code is read from its beginning.
      if (shown && atEnd.current) window.scrollTop = window.scrollHeight;
      shown = true;
    });
    observer.observe(text);
    return () => observer.disconnect();
  }, []);

  return (
    <div
      ref={area}
      className="code-window"
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        atEnd.current = scrollHeight - scrollTop - clientHeight < NEAR_END;
      }}
    >
      <pre
        ref={content}
        className="code-text"
        style={{ fontSize: 13 * fontScale, lineHeight: `${18 * fontScale}px`, color: colours.plain }}
      >
        <HighlightedLines code={code} lang={lang} colours={colours} />
      </pre>
    </div>
  );
}
