import type { MarkdownIt } from 'markdown-it';
import { useEffect, useRef, useState } from 'react';
import { type GrowingMarkdown, growingMarkdown } from '@/render/markdown/growingMarkdown';
import type { MarkdownElement } from '@/render/markdown/markdownElement';

/** Parsers of texts that have recently left the screen, so that these texts aren't parsed again. */
const KEPT_READERS = 100;
const readers = new WeakMap<MarkdownIt, Map<string, GrowingMarkdown>>();

function readersOf(parser: MarkdownIt) {
  const known = readers.get(parser) ?? new Map<string, GrowingMarkdown>();
  readers.set(parser, known);
  return known;
}

function keepReader(parser: MarkdownIt, text: string, reader: GrowingMarkdown) {
  const known = readersOf(parser);
  known.delete(text);
  known.set(text, reader);
  for (const [oldest] of known) {
    if (known.size <= KEPT_READERS) break;
    known.delete(oldest);
  }
}

export function useMarkdownElements(
  parser: MarkdownIt,
  text: string,
  finished: string,
): readonly MarkdownElement[] {
  const [read] = useState(() => readersOf(parser).get(finished + text) ?? growingMarkdown(parser));
  const latest = useRef({ text, finished });
  latest.current = { text, finished };
  useEffect(() => {
    return () => keepReader(parser, latest.current.finished + latest.current.text, read);
  }, [parser, read]);
  return read(text, finished);
}
