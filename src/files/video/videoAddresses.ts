import { isOwnMediaUrl, mediaUrl } from '@/api/addresses/mediaAddresses';
import { serverStreamsLibraryVideo } from '@/api/origins/networkHints';
import { archiveEntryPath, previewModeUrl } from '@/files/previewAddress';
import { parseUrl } from '@/lib/parseUrl';

const CHAT_FILE = /\/sandbox\/[^/]+\/files\/download$/;
const LIBRARY_FILE = /\/knowledge-base\/(?:preview|download)$/;

/** Null for all other addresses, also those of videos in an archive. */
export function videoEndpoint(address: string): 'chat' | 'library' | null {
  const target = isOwnMediaUrl(address) ? parseUrl(mediaUrl(address)) : null;
  if (!target || archiveEntryPath(target.href)) return null;
  if (CHAT_FILE.test(target.pathname)) return 'chat';
  return LIBRARY_FILE.test(target.pathname) ? 'library' : null;
}

/** Whether the server provides the size, a still image and streaming for a video. */
export function isServedVideo(address: string): boolean {
  const endpoint = videoEndpoint(address);
  return endpoint === 'chat' || (endpoint === 'library' && serverStreamsLibraryVideo());
}

const previewUrl = (address: string, mode: 'stream' | 'poster' | 'meta') =>
  mediaUrl(previewModeUrl(mediaUrl(address), mode));

/** A smaller copy of the video, for playing it while it loads. */
export const smoothVideoUrl = (address: string): string | null =>
  videoEndpoint(address) && previewUrl(address, 'stream');

export const videoPosterUrl = (address: string): string | null =>
  isServedVideo(address) ? previewUrl(address, 'poster') : null;

export const videoMetaUrl = (address: string): string => previewUrl(address, 'meta');
