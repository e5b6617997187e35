import { cacheRemoteMedia, resolveCachedMediaUri } from '@/cache/media/mediaCache';
import { videoShareKey } from '@/files/video/videoShareKey';
import { STREAM_RETRY_AFTER_MS } from '../viewerLimits';

/** Name of a video's smaller copy, which the server makes for slow networks. */
export const SMOOTH_VIDEO = 'smooth-video.mp4';

const downloads = new Map<string, Promise<string | null>>();
const failedAt = new Map<string, number>();

/** Returns whether the smaller copy is there. After a failure, it isn't downloaded again for a while. */
export async function fetchSmoothCopy(address: string): Promise<boolean> {
  const key = videoShareKey(address);
  if (Date.now() - (failedAt.get(key) ?? 0) < STREAM_RETRY_AFTER_MS) return false;
  const copy = cacheRemoteMedia(address, SMOOTH_VIDEO, { background: true }).catch(() => null);
  downloads.set(key, copy);
  try {
    const isCached = (await copy) !== null;
    if (isCached) failedAt.delete(key);
    else failedAt.set(key, Date.now());
    return isCached;
  } finally {
    downloads.delete(key);
  }
}

/** The local URI of the smaller copy. If it is being downloaded, waits for it. */
export async function findSmoothCopy(address: string, maxWaitMs: number): Promise<string | null> {
  const cached = await resolveCachedMediaUri(address, SMOOTH_VIDEO).catch(() => null);
  const download = cached ? undefined : downloads.get(videoShareKey(address));
  if (!download) return cached;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), maxWaitMs);
  });
  return Promise.race([download, timeout]).finally(() => clearTimeout(timer));
}
