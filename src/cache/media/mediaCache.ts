import { isIncognitoFile } from '@/cache/incognitoChats';
import { decodeText } from '@/lib/decodeText';
import { fileInfo, readStart, readText, removeFile } from '@/platform/files/fileSystem';
import { entry, legacyEntries } from './mediaEntry';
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
import { ensureAccessIndex, forgetAllUse, forgetUse, touch } from './mediaUse';
import { forgetMissingMedia } from './missingMedia';

const ANY_FILE = 'media.bin';

export type CacheMediaOptions = Pick<MediaRequest, 'resumable' | 'freshUrl' | 'background'> & {
  onProgress?: MediaProgress;
};

/**
 * Returns the URI of the local copy and downloads the file first if necessary. Addresses that can't be cached
 * are returned unchanged.
 */
export async function cacheRemoteMedia(
  url: string,
  hint = ANY_FILE,
  localSource?: string | null,
  { onProgress, ...options }: CacheMediaOptions = {},
): Promise<string> {
  const found = entry(url, hint);
  // Files of incognito chats are only cached if the user opens them.
  if (!found || (options.background && isIncognitoFile(url))) return url;
  const known = resolvedCachedMediaUri(url, hint);
  if (known) return known;

  const leave = onProgress && onMediaProgress(found.id, onProgress);
  try {
    return await startCacheJob(found, { url, hint, localSource, ...options });
  } finally {
    leave?.();
  }
}

/** Only finds files that memory knows of, without looking on disk. Marks the file as used. */
export function resolvedCachedMediaUri(url: string, hint = ANY_FILE): string | null {
  const found = entry(url, hint);
  if (!found || !isKnownFile(found.id)) return null;
  touch(found.id);
  return found.uri;
}

/** Like `resolvedCachedMediaUri`, but doesn't mark the file as used. */
export function peekCachedMediaUri(url: string, hint = ANY_FILE): string | null {
  const found = entry(url, hint);
  return found && isKnownFile(found.id) ? found.uri : null;
}

/** Like `peekCachedMediaUri`, but also looks on disk. */
export async function peekStoredMediaUri(url: string, hint = ANY_FILE): Promise<string | null> {
  const found = entry(url, hint);
  if (!found) return null;
  return isKnownFile(found.id) || (await findFile(found.id)) ? found.uri : null;
}

/** Looks in memory and on disk, but never downloads. */
export async function resolveCachedMediaUri(url: string, hint = ANY_FILE): Promise<string | null> {
  const found = entry(url, hint);
  if (!found) return null;
  const known = resolvedCachedMediaUri(url, hint);
  if (known) return known;
  const wasCleared = watchClearing();
  await ensureAccessIndex();
  const isHere = (await findFile(found.id)) || (await adoptLegacy(found, url, hint));
  if (!isHere || wasCleared()) return null;
  touch(found.id);
  return found.uri;
}

export async function invalidateCachedMedia(url: string, hint = ANY_FILE): Promise<void> {
  const found = entry(url, hint);
  if (!found) return;
  forgetFile(found.id);
  const wasCleared = watchClearing();
  await mutateFiles(async () => {
    if (wasCleared()) return;
    for (const { id, uri } of [found, ...legacyEntries(url, hint)]) {
      await removeFile(uri);
      forgetUse(id);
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

export async function readCachedRemoteText(url: string, hint: string, longest: number): Promise<string> {
  const uri = await cacheRemoteMedia(url, hint).catch((error) => {
    if (isEmptyMedia(error)) return null;
    throw error;
  });
  if (uri === null) return '';
  const enough = (longest + 1) * BYTES_OF_CHARACTER;
  const info = await fileInfo(uri);
  const size = info.exists ? info.size : 0;
  // A huge file doesn't fit into a phone's memory, so only its start is read.
  const isHuge = size > enough;
  const text = isHuge ? new TextDecoder().decode(await readStart(uri, enough)) : await readText(uri);
  const kept = text.slice(0, longest);
  // Text that isn't UTF-8 contains the replacement character. Only then the encoding is detected, which is
  // slow.
  return kept.includes('\ufffd')
    ? decodeText(await readStart(uri, Math.min(size, enough))).slice(0, longest)
    : kept;
}
