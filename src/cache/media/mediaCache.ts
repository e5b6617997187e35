import { isIncognitoFile } from '@/cache/incognitoChats';
import { decodeText } from '@/lib/decodeText';
import { fileInfo, readStart, readText, removeFile } from '@/platform/files/fileSystem';
import { legacyEntries, mediaEntry } from './mediaEntry';
import { clearFolder, findFile, forgetFile, isKnownFile, mutateFiles, watchClearing } from './mediaFolder';
import {
  adoptLegacy,
  forgetJobs,
  isEmptyMedia,
  type MediaProgress,
  type MediaRequest,
  onMediaProgress,
  startCacheJob,
} from './mediaJobs';
import { ensureAccessIndex, forgetAllUse, forgetRemovedFile, touch } from './mediaUse';
import { forgetMissingMedia } from './missingMedia';

const DEFAULT_NAME = 'media.bin';

export type CacheMediaOptions = Pick<
  MediaRequest,
  'localSource' | 'resumable' | 'freshUrl' | 'background'
> & {
  onProgress?: MediaProgress;
};

/**
 * Returns the URI of the local copy and downloads the file first if necessary. Addresses that can't be cached
 * are returned unchanged. `hint` is a file name, of which only the extension counts. `localSource` is the same file
 * on this device if it was just uploaded.
 */
export async function cacheRemoteMedia(
  url: string,
  hint = DEFAULT_NAME,
  { onProgress, ...options }: CacheMediaOptions = {},
): Promise<string> {
  const media = mediaEntry(url, hint);
  // Files of incognito chats are only cached if the user opens them.
  if (!media || (options.background && isIncognitoFile(url))) return url;
  const knownUri = resolvedCachedMediaUri(url, hint);
  if (knownUri) return knownUri;

  const unsubscribe = onProgress && onMediaProgress(media.id, onProgress);
  try {
    return await startCacheJob(media, { url, hint, ...options });
  } finally {
    unsubscribe?.();
  }
}

/** Only finds files that memory knows of, without looking on disk. Marks the file as used. */
export function resolvedCachedMediaUri(url: string, hint = DEFAULT_NAME): string | null {
  const media = mediaEntry(url, hint);
  if (!media || !isKnownFile(media.id)) return null;
  touch(media.id);
  return media.uri;
}

/** Like `resolvedCachedMediaUri`, but doesn't mark the file as used. */
export function peekCachedMediaUri(url: string, hint = DEFAULT_NAME): string | null {
  const media = mediaEntry(url, hint);
  return media && isKnownFile(media.id) ? media.uri : null;
}

/** Like `peekCachedMediaUri`, but also looks on disk. */
export async function peekStoredMediaUri(url: string, hint = DEFAULT_NAME): Promise<string | null> {
  const media = mediaEntry(url, hint);
  if (!media) return null;
  return isKnownFile(media.id) || (await findFile(media.id)) ? media.uri : null;
}

/** Looks in memory and on disk, but never downloads. */
export async function resolveCachedMediaUri(url: string, hint = DEFAULT_NAME): Promise<string | null> {
  const media = mediaEntry(url, hint);
  if (!media) return null;
  const knownUri = resolvedCachedMediaUri(url, hint);
  if (knownUri) return knownUri;
  const wasCleared = watchClearing();
  await ensureAccessIndex();
  const isHere = (await findFile(media.id)) || (await adoptLegacy(media, url, hint));
  if (!isHere || wasCleared()) return null;
  touch(media.id);
  return media.uri;
}

export async function invalidateCachedMedia(url: string, hint = DEFAULT_NAME): Promise<void> {
  const media = mediaEntry(url, hint);
  if (!media) return;
  forgetFile(media.id);
  const wasCleared = watchClearing();
  await mutateFiles(async () => {
    if (wasCleared()) return;
    for (const { id, uri } of [media, ...legacyEntries(url, hint)]) {
      await removeFile(uri);
      forgetRemovedFile(id);
    }
  });
}

export function clearDeviceMediaCache(): Promise<void> {
  forgetAllUse();
  forgetMissingMedia();
  forgetJobs();
  return clearFolder();
}

/** One UTF-16 unit of a JavaScript string takes at most 3 bytes in UTF-8. */
const BYTES_OF_CHARACTER = 3;

/** Returns at most the first `maxLength` characters of a text file. */
export async function readCachedRemoteText(url: string, hint: string, maxLength: number): Promise<string> {
  const uri = await cacheRemoteMedia(url, hint).catch((error) => {
    if (isEmptyMedia(error)) return null;
    throw error;
  });
  if (uri === null) return '';
  const maxBytes = (maxLength + 1) * BYTES_OF_CHARACTER;
  const info = await fileInfo(uri);
  const size = info.exists ? info.size : 0;
  // A huge file doesn't fit into a phone's memory, so only its start is read.
  const isHuge = size > maxBytes;
  const text = isHuge ? new TextDecoder().decode(await readStart(uri, maxBytes)) : await readText(uri);
  const start = text.slice(0, maxLength);
  // Text that isn't UTF-8 contains the replacement character. Only then the encoding is detected, which is
  // slow.
  return start.includes('\ufffd')
    ? decodeText(await readStart(uri, Math.min(size, maxBytes))).slice(0, maxLength)
    : start;
}
