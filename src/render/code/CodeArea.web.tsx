import { useEffect, useRef, useState } from 'react';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { createEndFollower } from '@/ui/list/endFollower';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { addPageStyles } from '../addPageStyles';
import type { CodeAreaProps } from './CodeArea';
import { CODE_HEIGHT, FOLLOW_DISTANCE } from './codeWindow';
import { HighlightedLines } from './HighlightedLines';
import { darkCode, lightCode } from './highlightColors';

addPageStyles(`
.code-window { max-height: ${CODE_HEIGHT}px; overflow: auto; }
.code-text { box-sizing: border-box; width: max-content; min-width: 100%; margin: 0; padding: 10px; white-space: pre; tab-size: 4; user-select: text; font-family: ${CODE_FONT}; }`);

const LINE_HEIGHT = 18;
/** Spares short code the layout that reading scrollHeight forces. */
const mayOverflow = (code: string) => code.split('\n').length * LINE_HEIGHT > CODE_HEIGHT / 2;

/** One element scrolls in both directions, so that the browser handles wheel and keys itself. */
export function CodeArea({ code, lang, isLight }: CodeAreaProps) {
  const { fontScale } = useTheme();
  const colors = isLight ? lightCode : darkCode;
  const area = useRef<HTMLDivElement>(null);
  const [endFollower] = useState(() => createEndFollower(FOLLOW_DISTANCE));

  // Scrolls only when the code has grown, so that finished code is shown from its beginning.
  const lastCode = useRef(code);
  useEffect(() => {
    const element = area.current;
    const hasGrown = code !== lastCode.current;
    lastCode.current = code;
    if (element && hasGrown && endFollower.follows() && mayOverflow(code))
      element.scrollTop = element.scrollHeight;
  }, [code, endFollower.follows]);

  return (
    <div
      ref={area}
      className="code-window"
      // Focusable, so that the arrow keys scroll it.
      tabIndex={0}
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        endFollower.noteScroll(scrollTop, scrollHeight - scrollTop - clientHeight);
      }}
    >
      <pre
        className="code-text"
        style={{ fontSize: 13 * fontScale, lineHeight: `${LINE_HEIGHT * fontScale}px`, color: colors.plain }}
      >
        <HighlightedLines code={code} lang={lang} colors={colors} />
      </pre>
    </div>
  );
}
