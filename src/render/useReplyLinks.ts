import { useCallback, useRef } from 'react';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import type { CitationGroups } from './citations/citationSources';
import { useCitePopover } from './citations/useCitePopover';
import { openReplyLink } from './links/openReplyLink';
import { CITE_SCHEME } from './markup/citationLinks';

/** Answers whether it has dealt with the link. */
export type HandleLink = (target: string) => boolean;

/**
 * What a tap on a link, citation or source of a reply does. The functions stay the same, so that no text draws anew
 * for them. `reply` is the repaired text, in which the statements are found that sources back.
 */
export function useReplyLinks(reply: string, groups: CitationGroups, askFirst?: HandleLink) {
  const { shown, openCitation, openPages, close } = useCitePopover(reply, groups);
  const viewer = useAttachmentViewer();
  const latest = useRef({ askFirst, viewer });
  latest.current = { askFirst, viewer };

  const openLink = useCallback(
    (target: string) => {
      const { askFirst, viewer } = latest.current;
      if (target.startsWith(CITE_SCHEME)) openCitation(target.slice(CITE_SCHEME.length));
      else if (!askFirst?.(target)) openReplyLink(target, viewer);
    },
    [openCitation],
  );

  return { openLink, openSources: openPages, shownSources: shown, closeSources: close };
}
