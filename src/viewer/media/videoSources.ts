import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import { resolveCachedMediaUri } from '@/cache/media/mediaCache';
import { originalFileUrl } from '@/files/previewAddress';
import { isServedVideo, smoothVideoUrl, videoEndpoint } from '@/files/video/videoAddresses';
import { isFastRoute } from '../preloading/networkClass';
import { findSmoothCopy, SMOOTH_VIDEO } from '../preloading/smoothCopies';
import { VIDEO_WATCH_MS } from '../viewerLimits';

export type VideoCandidate = {
  uri: string;
  /** If it loads for longer than `VIDEO_WATCH_MS`, another source is tried. */
  watch?: boolean;
  /** The server can't send parts of this file, so it is downloaded completely before it plays. */
  download?: boolean;
  /**
   * Only for local copies: the address and name under which the file is cached. A copy that doesn't play is
   * deleted.
   */
  cached?: { remote: string; name: string };
};

/** Chats and the library use different addresses for the same file, so both are looked up in the cache. */
function cacheAddresses(served: string, fileId: string | undefined): string[] {
  if (!fileId) return [served];
  try {
    return [served, originalFileUrl(api.kbFileUrl(fileId, { download: true }), served)];
  } catch {
    return [served];
  }
}

async function cachedFile(addresses: readonly string[], name: string): Promise<VideoCandidate | null> {
  for (const remote of addresses) {
    const uri = await resolveCachedMediaUri(remote, name).catch(() => null);
    if (uri) return { uri, cached: { remote, name } };
  }
  return null;
}

/** The addresses from which a video can be played, best first. */
export async function videoCandidates(
  address: string,
  name: string,
  fileId?: string,
): Promise<VideoCandidate[]> {
  const url = mediaUrl(address);
  const cached = await cachedFile(cacheAddresses(url, fileId), name);
  const cachedSources = cached ? [cached] : [];
  // The server's smaller copy for slow networks.
  const smooth = smoothVideoUrl(url);
  if (!smooth) return [...cachedSources, { uri: url }];

  const copy = await findSmoothCopy(smooth, 2 * VIDEO_WATCH_MS);
  const stream = copy ? { uri: copy, cached: { remote: smooth, name: SMOOTH_VIDEO } } : { uri: smooth };
  const file = { uri: url, download: videoEndpoint(url) === 'library' && !isServedVideo(url) };
  return (await isFastRoute())
    ? [...cachedSources, { ...file, watch: true }, stream]
    : [...cachedSources, stream, file];
}
