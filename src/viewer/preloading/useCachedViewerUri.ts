import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { cacheRemoteMedia, invalidateCachedMedia, resolvedCachedMediaUri } from '@/cache/media/mediaCache';
import { type FileContent, type FileReading, useFileReading } from '../fileReading';

/** For viewers that need a local file. If `enabled` is false, returns the original address. */
export function useCachedViewerUri(
  file: FileContent,
  cacheName: string,
  enabled = true,
): FileReading<string> {
  const { uri: address, attempt = 0 } = file;
  const usesOriginal = !enabled || !/^https?:\/\//i.test(address);
  // Removes the access token, which changes while the file stays the same.
  const uri = canonicalApiUrl(address);
  const readCached = () => (attempt === 0 ? resolvedCachedMediaUri(mediaUrl(uri), cacheName) : null);

  const fetchCopy = async () => {
    if (attempt > 0) await invalidateCachedMedia(uri, cacheName);
    return cacheRemoteMedia(mediaUrl(uri), cacheName);
  };
  return useFileReading(
    `copy ${cacheName}`,
    { ...file, uri },
    fetchCopy,
    usesOriginal ? () => address : readCached,
  );
}
