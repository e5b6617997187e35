import { useCallback, useMemo, useState } from 'react';
import type { CitationGroups } from './citationSources';
import { type CitePageSet, replyCitePages, type ShownSources } from './citePages';

/** What was tapped: a citation of the text, or a result of a card that brings its pages along. */
type Tapped = { key: string } | CitePageSet;

/**
 * What the sheet of a reply's sources shows. It opens at once, and fills as they arrive. `reply` is the repaired text
 * of the reply.
 */
export function useCitePopover(reply: string, groups: CitationGroups) {
  const [tapped, setTapped] = useState<Tapped | null>(null);
  const shown = useMemo((): ShownSources | null => {
    if (!tapped || 'pages' in tapped) return tapped;
    return replyCitePages(reply, tapped.key, groups);
  }, [tapped, reply, groups]);
  const openCitation = useCallback((key: string) => setTapped({ key }), []);
  const close = useCallback(() => setTapped(null), []);
  return { shown, openCitation, openPages: setTapped, close };
}
