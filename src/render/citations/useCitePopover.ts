import { useCallback, useMemo, useState } from 'react';
import type { CitationGroups } from './citationSources';
import { type CitePageSet, replyCitePages, type ShownSources } from './citePages';

type Tapped = { key: string } | CitePageSet;

/**
 * The sources sheet of a reply, which opens at once and fills while the sources load. `reply`: the `source`
 * text from `prepareReplyText`.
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
