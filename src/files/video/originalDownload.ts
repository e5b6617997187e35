/*
 * Chooses how a media file is downloaded: a video that the server streams can be resumed and gets
 * a way to renew its address, while other files only report progress.
 */
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import type { CacheMediaOptions } from '@/cache/media/mediaCache';
import type { MediaProgress } from '@/cache/media/mediaJobs';
import { isServedVideo } from './videoAddresses';

/** Videos are large, so an interrupted download can be continued. */
export function originalDownloadOptions(
  address: string,
  isVideo: boolean,
  onProgress?: MediaProgress,
): CacheMediaOptions {
  if (!isVideo || !isServedVideo(address)) return { onProgress };
  const freshUrl = async () => {
    // Must finish before the address is built, because media addresses can carry the access token.
    await ensureValidAccessToken();
    return mediaUrl(address);
  };
  return { resumable: true, onProgress, freshUrl };
}
