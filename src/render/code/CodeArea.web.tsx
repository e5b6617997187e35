import { useEffect, useRef } from 'react';
import { CODE_HEIGHT, NEAR_END } from './codeWindow';
import { HighlightedCode, type HighlightedCodeProps } from './HighlightedCode';

/** One element scrolls both ways here: the browser handles a wheel and keys by itself. */
export function CodeArea(props: HighlightedCodeProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const atEnd = useRef(true);

  useEffect(() => {
    const [area, code] = [scroller.current, content.current];
    if (!area || !code) return;
    let shown = false;
    const observer = new ResizeObserver(() => {
      // Finished code is read from its beginning.
      if (shown && atEnd.current) area.scrollTop = area.scrollHeight;
      shown = true;
    });
    observer.observe(code);
    return () => observer.disconnect();
  }, []);

  return (
    <div
      ref={scroller}
      style={{ maxHeight: CODE_HEIGHT, overflow: 'auto' }}
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        atEnd.current = scrollHeight - scrollTop - clientHeight < NEAR_END;
      }}
    >
      <div ref={content} style={contentStyle}>
        <HighlightedCode {...props} />
      </div>
    </div>
  );
}

// The code is a text of the app: in a plain box it would flow like a word.
const contentStyle = { display: 'flex', width: 'max-content', minWidth: '100%' };
