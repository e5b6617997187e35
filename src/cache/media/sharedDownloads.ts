import { dateOfName } from '@/platform/files/datedFolders';
import { addressIn } from '@/platform/files/fileAddress';
import { safeFileName } from '@/platform/files/fileNames';
import { cacheFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

/** Downloads of files and chats that somebody has shared by a link. */
const SHARED_VIEWS = `${cacheFolder}shared-view/`;
const MAX_AGE_MS = 86_400_000;

/** The name begins with the time, by which `pruneShareCache` finds old files. */
export function sharedDownloadPath(name: string): string {
  const randomPart = Math.random().toString(36).slice(2, 6);
  return addressIn(SHARED_VIEWS, `${Date.now().toString(36)}-${randomPart}-${safeFileName(name)}`);
}

let isPruned = false;

export async function pruneShareCache(): Promise<void> {
  if (isPruned) return;
  isPruned = true;
  try {
    const names = await listFolder(SHARED_VIEWS);
    const now = Date.now();
    const isRecent = (name: string) => now - dateOfName(name) < MAX_AGE_MS;
    const old = names.filter((name) => !isRecent(name));
    await Promise.all(old.map((name) => removeFile(addressIn(SHARED_VIEWS, name))));
  } catch {}
}

export const deleteSharedDownloads = (): Promise<void> => removeFile(SHARED_VIEWS);
