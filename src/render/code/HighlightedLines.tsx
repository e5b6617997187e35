import { useMemo } from 'react';
import { HighlightedLine } from './HighlightedLine';
import { growingHighlighter } from './highlightCode';
import type { HighlightColours } from './highlightColours';

type LinesProps = {
  code: string;
  lang?: string;
  colours: HighlightColours;
};

export function HighlightedLines({ code, lang, colours }: LinesProps) {
  const highlight = useMemo(() => growingHighlighter(lang), [lang]);
  return highlight(code).map((line, number) => (
    <HighlightedLine key={String(number)} line={line} colours={colours} />
  ));
}
