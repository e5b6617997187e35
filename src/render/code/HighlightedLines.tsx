import { type ComponentType, useMemo } from 'react';
import { HighlightedLine, type HighlightedLineProps } from './HighlightedLine';
import { growingHighlighter } from './highlightCode';
import type { HighlightColours } from './highlightColours';

type LinesProps = {
  code: string;
  lang?: string;
  colours: HighlightColours;
  Line?: ComponentType<HighlightedLineProps>;
};

/** While code grows, only its last lines are drawn anew. */
export function HighlightedLines({ code, lang, colours, Line = HighlightedLine }: LinesProps) {
  const highlight = useMemo(() => growingHighlighter(lang), [lang]);
  return highlight(code).map((line, number) => <Line key={String(number)} line={line} colours={colours} />);
}
