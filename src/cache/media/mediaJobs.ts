import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken, replaceToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { copyFile, fileInfo, moveFile, removeFile } from '@/platform/files/fileSystem';
import { canDownloadInRanges, downloadInRanges, RANGES_UNAVAILABLE } from './downloadInRanges';
import { downloadMedia, header, mediaErrorStatus, statusError } from './downloadMedia';
import { legacyEntries, type MediaEntry } from './mediaEntry';
import {
  clearedError,
  clearingSignal,
  findFile,
  mutateFiles,
  noteFile,
  sizeOf,
  watchClearing,
} from './mediaFolder';
import { ensureAccessIndex, forgetRemovedFile, scheduleTrim, touch } from './mediaUse';
import { checkMediaGone, noteMediaFound, noteMediaStatus } from './missingMedia';

export type MediaProgress = (progress: { received: number; total: number }) => void;

export type MediaRequest = {
  url: string;
  /** A file name, of which only the extension counts. */
  hint: string;
  /** The file on this device that was just uploaded: it is copied instead of downloaded. */
  localSource?: string | null;
  /** After an interruption, the next download continues where this one stopped. */
  resumable?: boolean;
  /** Returns the URL with the current access token, for downloads that take long. */
  freshUrl?: () => string | Promise<string>;
  /** The user isn't waiting for the file, so the server isn't asked again for a file that was missing lately. */
  background?: boolean;
};

const EMPTY = 'media download is empty or missing';

/** Empty files aren't cached: the next download may have content. */
export const isEmptyMedia = (error: unknown): boolean => error instanceof Error && error.message === EMPTY;

const jobs = new Map<string, Promise<string>>();
const listeners = new Map<string, Set<MediaProgress>>();

export function onMediaProgress(id: string, listener: MediaProgress): () => void {
  const all = listeners.get(id) ?? new Set();
  listeners.set(id, all.add(listener));
  return () => {
    all.delete(listener);
    if (!all.size && listeners.get(id) === all) listeners.delete(id);
  };
}

export function startCacheJob(entry: MediaEntry, request: MediaRequest): Promise<string> {
  const running = jobs.get(entry.id);
  if (running) return running;
  const job = obtainFile(entry, request).finally(() => {
    if (jobs.get(entry.id) === job) jobs.delete(entry.id);
  });
  jobs.set(entry.id, job);
  return job;
}

export const forgetJobs = () => jobs.clear();

/** Finds or downloads a file and returns its URI in the cache. */
async function obtainFile(entry: MediaEntry, request: MediaRequest): Promise<string> {
  const { url, hint, localSource, background } = request;
  const signal = clearingSignal();
  const assertNotCleared = () => {
    if (signal.aborted) throw clearedError();
  };

  await ensureAccessIndex();
  const isStored = (await findFile(entry.id)) || (await adoptLegacy(entry, url, hint));
  assertNotCleared();
  if (isStored) {
    touch(entry.id);
    return entry.uri;
  }
  const goneStatus = localSource ? 0 : await checkMediaGone(url);
  if (goneStatus === 410 || (goneStatus && background)) throw statusError(goneStatus);

  const temporaryUri = `${entry.uri}.${Date.now()}.tmp`;
  try {
    const downloadedUri = await download(temporaryUri, entry, request, signal);
    if (!(await sizeOf(downloadedUri))) throw new Error(EMPTY);
    await mutateFiles(async () => {
      if (signal.aborted) await removeFile(downloadedUri);
      assertNotCleared();
      await moveFile(downloadedUri, entry.uri);
      noteFile(entry.id);
    });
    assertNotCleared();
    touch(entry.id);
    const wasDownloadedInRanges = downloadedUri !== temporaryUri;
    if (wasDownloadedInRanges) await removeFile(partFiles(entry).infoUri).catch(() => {});
    if (!localSource) noteMediaFound(url);
    scheduleTrim();
    return entry.uri;
  } catch (error) {
    await removeFile(temporaryUri).catch(() => {});
    assertNotCleared();
    if (!localSource) noteMediaStatus(url, mediaErrorStatus(error));
    throw error;
  }
}

/** These files stay after an interruption, so that the next download can continue. */
const partFiles = ({ uri }: MediaEntry) => ({
  partUri: `${uri}.part.tmp`,
  infoUri: `${uri}.partinfo.tmp`,
});

/** Returns the URI of the downloaded file. */
async function download(
  temporaryUri: string,
  entry: MediaEntry,
  { url, localSource, resumable, freshUrl }: MediaRequest,
  signal: AbortSignal,
): Promise<string> {
  if (localSource) {
    await copyFile(localSource, temporaryUri);
    return temporaryUri;
  }
  // On a poor line, a new access token takes long. Files on this device don't wait for it.
  await ensureValidAccessToken();
  const token = session.getAccessToken();
  const onProgress = (received: number, total: number) => {
    for (const listener of listeners.get(entry.id) ?? []) listener({ received, total });
  };
  if (resumable && canDownloadInRanges()) {
    const files = partFiles(entry);
    try {
      await downloadInRanges({ url: freshUrl ?? (() => mediaUrl(url)), ...files, onProgress, signal });
      return files.partUri;
    } catch (error) {
      if (!(error instanceof Error && error.message === RANGES_UNAVAILABLE)) throw error;
    }
  }
  const downloadWhole = () => downloadMedia(mediaUrl(url), temporaryUri, { onBytes: onProgress, signal });
  const answer = await downloadWhole().catch(async (error) => {
    if (!token || mediaErrorStatus(error) !== 401) throw error;
    await replaceToken(token);
    return downloadWhole();
  });
  if (answer.status === 206) {
    const total = header(answer, 'Content-Range').split('/').at(-1);
    if (Number(total) !== (await sizeOf(temporaryUri))) throw new Error('media download is incomplete');
  }
  return temporaryUri;
}

/** Renames a file that was stored when another of our origins was the primary one. */
export async function adoptLegacy(entry: MediaEntry, url: string, hint: string): Promise<boolean> {
  const wasCleared = watchClearing();
  for (const legacy of legacyEntries(url, hint)) {
    if (!(await sizeOf(legacy.uri))) continue;
    const adopted = await mutateFiles(async () => {
      if (wasCleared()) return false;
      if (!(await fileInfo(entry.uri)).exists) await moveFile(legacy.uri, entry.uri);
      forgetRemovedFile(legacy.id);
      noteFile(entry.id);
      return true;
    }).catch(() => false);
    if (adopted) return true;
  }
  return false;
}
