import { decodeUriPart } from '@/lib/uriPart';
import { pushPage } from '@/navigation/openRoutes';
import { openPlatformUrl } from '../links/openPlatformUrl';
import type { CitationSource } from './citationSources';
import { isChatHistory } from './siteNames';

const ROOM_MESSAGE = /^\/messages\/r\/([^/?]+)(?:\/?\?msg=([^&]+))?/;

/**
 * Opens the source's web page, or the room if the source is a message from there. Other messages can't be
 * opened: then returns false.
 */
export function openSource(source: CitationSource): boolean {
  if (!isChatHistory(source)) {
    void openPlatformUrl(source.url);
    return true;
  }
  const [, rid, msg] = ROOM_MESSAGE.exec(source.url) ?? [];
  if (!rid) return false;
  pushPage({
    pathname: '/rooms/[rid]',
    params: { rid: decodeUriPart(rid), ...(msg && { msg: decodeUriPart(msg) }) },
  });
  return true;
}
