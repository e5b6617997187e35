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

/** The local file of an address, fetched when it isn't here. What can't be cached keeps its address. */
export async function cacheRemoteMedia(
  url: string,
  hint = ANY_FILE,
  localSource?: string | null,
  { onProgress, ...options }: CacheMediaOptions = {},
): Promise<string> {
  const found = entry(url, hint);
  // Nobody has asked for this copy: of an incognito chat none may stay.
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

/** At once, when the file is known to be here. Counts as shown. */
export function resolvedCachedMediaUri(url: string, hint = ANY_FILE): string | null {
  const found = entry(url, hint);
  if (!found || !isKnownFile(found.id)) return null;
  touch(found.id);
  return found.uri;
}

/** The same, without counting as shown. */
export function peekCachedMediaUri(url: string, hint = ANY_FILE): string | null {
  const found = entry(url, hint);
  return found && isKnownFile(found.id) ? found.uri : null;
}

/** Also looks at the disk, without counting as shown. */
export async function peekStoredMediaUri(url: string, hint = ANY_FILE): Promise<string | null> {
  const found = entry(url, hint);
  if (!found) return null;
  return isKnownFile(found.id) || (await findFile(found.id)) ? found.uri : null;
}

/** The local file when there is one, wherever it lies. Fetches nothing. */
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

/** Forgets all media: the account changes. */
export function clearDeviceMediaCache(): Promise<void> {
  forgetAllUse();
  forgetMissingMedia();
  forgetJobs();
  return clearFolder();
}

/** UTF-8 takes no more for each character that JavaScript counts. */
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
  // A phone has no memory for the whole of a huge file.
  const isHuge = size > enough;
  const text = isHuge ? new TextDecoder().decode(await readStart(uri, enough)) : await readText(uri);
  const kept = text.slice(0, longest);
  // The sign for what is no UTF-8: other encodings take longer to read, and no more bytes.
  return kept.includes('\ufffd')
    ? decodeText(await readStart(uri, Math.min(size, enough))).slice(0, longest)
    : kept;
}
