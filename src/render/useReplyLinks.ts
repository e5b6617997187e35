import { useCallback, useRef } from 'react';
import { useAttachmentViewer } from '@/files/attachmentViewer';
import { CITE_SCHEME } from './citations/citationLinks';
import { openReplyLink } from './links/openReplyLink';

export type HandleLink = (target: string) => boolean;

type ReplyLinks = {
  /** Asked first; answers whether it has dealt with the link. */
  askFirst?: HandleLink;
  openCitation: (key: string) => void;
};

/** What a tap on a link of a reply does. The function stays the same, so that no text draws anew for it. */
export function useReplyLinks(links: ReplyLinks): (target: string) => void {
  const viewer = useAttachmentViewer();
  const current = useRef({ ...links, viewer });
  current.current = { ...links, viewer };
  return useCallback((target) => {
    const { askFirst, openCitation, viewer } = current.current;
    if (target.startsWith(CITE_SCHEME)) openCitation(target.slice(CITE_SCHEME.length));
    else if (!askFirst?.(target)) openReplyLink(target, viewer);
  }, []);
}
