import { useCallback, useRef } from 'react';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import type { CitationGroups } from './citations/citationSources';
import { useCitePopover } from './citations/useCitePopover';
import { openReplyLink } from './links/openReplyLink';
import { CITE_SCHEME } from './markup/citationLinks';

/** Returns whether the link was handled. */
export type HandleLink = (target: string) => boolean;

/**
 * Handles taps on links, citations and sources of a reply. The returned functions never change, so that texts
 * don't render again. `reply`: the `source` text from `prepareReplyText`.
 */
export function useReplyLinks(reply: string, citationGroups: CitationGroups, onLinkPress?: HandleLink) {
  const { shown, openCitation, openPages, close } = useCitePopover(reply, citationGroups);
  const viewer = useAttachmentViewer();
  const latest = useRef({ onLinkPress, viewer });
  latest.current = { onLinkPress, viewer };

  const openLink = useCallback(
    (target: string) => {
      const { onLinkPress, viewer } = latest.current;
      if (target.startsWith(CITE_SCHEME)) openCitation(target.slice(CITE_SCHEME.length));
      else if (!onLinkPress?.(target)) openReplyLink(target, viewer);
    },
    [openCitation],
  );

  return { openLink, openSources: openPages, shownSources: shown, closeSources: close };
}
