import { useCallback, useRef } from 'react';
import { openSystemLink } from '@/platform/systemLinks';

export type HandleLink = (target: string) => boolean;

/** What a tap on a link of a reply does. The function stays the same, so that no text draws anew for it. */
export function useReplyLinks(askFirst?: HandleLink): (target: string) => void {
  const first = useRef(askFirst);
  first.current = askFirst;
  return useCallback((target) => {
    if (!first.current?.(target)) openSystemLink(target).catch(() => {});
  }, []);
}
