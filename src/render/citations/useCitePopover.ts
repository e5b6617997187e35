import { useCallback, useMemo, useState } from 'react';
import type { CitationGroups } from './citationSources';
import { type CitePageSet, replyCitePages, type ShownSources } from './citePages';

type TappedSources = { key: string } | CitePageSet;

/**
 * The sources sheet of a reply, which opens at once and fills while the sources load. `reply`: the `source`
 * text from `prepareReplyText`.
 */
export function useCitePopover(reply: string, citationGroups: CitationGroups) {
  const [tapped, setTapped] = useState<TappedSources | null>(null);
  const shown = useMemo((): ShownSources | null => {
    if (!tapped || 'pages' in tapped) return tapped;
    return replyCitePages(reply, tapped.key, citationGroups);
  }, [tapped, reply, citationGroups]);
  const openCitation = useCallback((key: string) => setTapped({ key }), []);
  const close = useCallback(() => setTapped(null), []);
  return { shown, openCitation, openPages: setTapped, close };
}
