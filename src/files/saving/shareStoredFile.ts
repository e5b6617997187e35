import { api } from '@/api/api';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import type { MediaProgress } from '@/cache/media/mediaJobs';
import { newestVersion } from '@/files/fileVersions';
import { saveFileAs, shareFileAs } from '@/platform/files/shareFile';
import { fetchFile } from './fetchFile';

export type LibraryFileRef = {
  fileId: string;
  name: string;
  mime?: string | null;
  rev?: number | null;
  /** Changes with the content, so that the new file is downloaded. */
  cacheVersion?: string | null;
  /** The shared chat through which the user may read the file. */
  sharedChatId?: string | null;
};

type FileName = { name: string; mime?: string | null };

type PassOn<T> = (uri: string, name: string, mime: FileName['mime'], isCurrent: () => boolean) => Promise<T>;

/** Returns a function that passes the downloaded file on. Null if another account has signed in meanwhile. */
async function toFiles<T>(
  passOn: PassOn<T>,
  getAddress: () => string | Promise<string>,
  { name, mime }: FileName,
  onProgress?: MediaProgress,
): Promise<(() => Promise<T>) | null> {
  const ownerId = session.getUserId();
  const isSameUser = () => session.getUserId() === ownerId;
  await ensureValidAccessToken();
  if (!isSameUser()) return null;
  const localUri = await fetchFile(await getAddress(), name, { onProgress });
  if (!/^file:/i.test(localUri)) throw new Error('download unavailable');
  return () => passOn(localUri, name, mime, isSameUser);
}

async function shareCachedFile(getAddress: () => string | Promise<string>, file: FileName): Promise<void> {
  const share = await toFiles(shareFileAs, getAddress, file);
  await share?.();
}

async function saveCachedFile(getAddress: () => string | Promise<string>, file: FileName): Promise<boolean> {
  const save = await toFiles(saveFileAs, getAddress, file);
  return (await save?.()) ?? false;
}

const libraryAddress =
  ({ fileId, rev, cacheVersion, sharedChatId }: LibraryFileRef) =>
  async () =>
    api.kbFileUrl(fileId, {
      download: true,
      // The newest version is requested by its number, because the cached file without a number may be older.
      rev: rev || (await newestVersion(fileId, sharedChatId)),
      cacheVersion,
      conversationId: sharedChatId,
    });

export const shareLibraryFile = (file: LibraryFileRef) => shareCachedFile(libraryAddress(file), file);
export const saveLibraryFile = (file: LibraryFileRef) => saveCachedFile(libraryAddress(file), file);

/**
 * For a sheet that shows the progress: it closes before it calls the returned function, which passes the file
 * to another app.
 */
export async function prepareLibraryFileExport(
  file: Omit<LibraryFileRef, 'sharedChatId'>,
  onProgress: MediaProgress,
): Promise<() => Promise<void>> {
  const share = await toFiles(shareFileAs, libraryAddress(file), file, onProgress);
  if (!share) throw new Error('account changed');
  return share;
}

export const shareChatFile = (conversationId: string, path: string, name: string, mime?: string | null) =>
  shareCachedFile(() => api.sandboxFileUrl(conversationId, path), { name, mime });

export const saveChatFile = (conversationId: string, path: string, name: string, mime?: string | null) =>
  saveCachedFile(() => api.sandboxFileUrl(conversationId, path), { name, mime });

export const shareComputerFile = (path: string, name: string, cacheVersion: string) =>
  shareCachedFile(() => api.computerFileUrl(path, cacheVersion), { name });
