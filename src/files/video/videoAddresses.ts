import { isOwnMediaUrl, mediaUrl } from '@/api/addresses/mediaAddresses';
import { serverStreamsLibraryVideo } from '@/api/origins/networkHints';
import { archiveEntryPath, previewModeUrl } from '@/files/previewAddress';
import { parseUrl } from '@/lib/parseUrl';

const CHAT_FILE = /\/sandbox\/[^/]+\/files\/download$/;
const LIBRARY_FILE = /\/knowledge-base\/(?:preview|download)$/;

/** Whose video lies at an address; null for those of which the server makes nothing, as inside an archive. */
export function videoEndpoint(address: string): 'chat' | 'library' | null {
  const target = isOwnMediaUrl(address) ? parseUrl(mediaUrl(address)) : null;
  if (!target || archiveEntryPath(target.href)) return null;
  if (CHAT_FILE.test(target.pathname)) return 'chat';
  return LIBRARY_FILE.test(target.pathname) ? 'library' : null;
}

/** Whether the server tells size and state of a video, has a still of it, and sends it in ranges. */
export function isServedVideo(address: string): boolean {
  const endpoint = videoEndpoint(address);
  return endpoint === 'chat' || (endpoint === 'library' && serverStreamsLibraryVideo());
}

const rendered = (address: string, mode: 'stream' | 'poster' | 'meta') =>
  mediaUrl(previewModeUrl(mediaUrl(address), mode));

/** A smaller copy for slow lines. */
export const smoothVideoUrl = (address: string): string | null =>
  videoEndpoint(address) && rendered(address, 'stream');

export const videoPosterUrl = (address: string): string | null =>
  isServedVideo(address) ? rendered(address, 'poster') : null;

export const videoMetaUrl = (address: string): string => rendered(address, 'meta');
