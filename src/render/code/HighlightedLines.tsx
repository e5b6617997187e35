import { useMemo } from 'react';
import { HighlightedLine } from './HighlightedLine';
import { growingHighlighter } from './highlightCode';
import type { HighlightColors } from './highlightColors';

type LinesProps = {
  code: string;
  lang?: string;
  colors: HighlightColors;
};

export function HighlightedLines({ code, lang, colors }: LinesProps) {
  const highlight = useMemo(() => growingHighlighter(lang), [lang]);
  return highlight(code).map((line, number) => (
    <HighlightedLine key={String(number)} line={line} colors={colors} />
  ));
}
