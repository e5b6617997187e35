import type { MarkdownIt } from 'markdown-it';
import { useEffect, useRef, useState } from 'react';
import { memoize } from '@/lib/memoize';
import { type GrowingMarkdown, growingMarkdown } from '@/render/markdown/growingMarkdown';
import type { MarkdownElement } from '@/render/markdown/markdownElement';

/** Parsers of texts that have recently left the screen are kept, so that these texts aren't parsed again. */
const MAX_KEPT_PARSERS = 100;
/** The parsers by the text that they have parsed. */
const keptParsersOf = memoize((_: MarkdownIt) => new Map<string, GrowingMarkdown>());

function keepParser(parser: MarkdownIt, text: string, growingParser: GrowingMarkdown) {
  const keptParsers = keptParsersOf(parser);
  keptParsers.delete(text);
  keptParsers.set(text, growingParser);
  for (const [oldest] of keptParsers) {
    if (keptParsers.size <= MAX_KEPT_PARSERS) break;
    keptParsers.delete(oldest);
  }
}

/** Parses a text that may grow. `finished` is its beginning, `text` the rest. */
export function useMarkdownElements(
  parser: MarkdownIt,
  text: string,
  finished: string,
): readonly MarkdownElement[] {
  const [parse] = useState(() => keptParsersOf(parser).get(finished + text) ?? growingMarkdown(parser));
  const latest = useRef({ text, finished });
  latest.current = { text, finished };
  useEffect(() => {
    return () => keepParser(parser, latest.current.finished + latest.current.text, parse);
  }, [parser, parse]);
  return parse(text, finished);
}
