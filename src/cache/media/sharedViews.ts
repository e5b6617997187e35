import { dateOfName } from '@/platform/files/datedFolders';
import { addressIn } from '@/platform/files/fileAddress';
import { safeFileName } from '@/platform/files/fileNames';
import { cacheFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

/** What was downloaded of things that others share. */
const SHARED_VIEWS = `${cacheFolder}shared-view/`;
const KEPT_MS = 86_400_000;

/** A new place for a file, named by its time and the file's own name. */
export function sharedViewPlace(name: string): string {
  const chance = Math.random().toString(36).slice(2, 6);
  return addressIn(SHARED_VIEWS, `${Date.now().toString(36)}-${chance}-${safeFileName(name)}`);
}

let isPruned = false;

/** Removes what is a day old, once in the life of the app. */
export async function pruneShareCache(): Promise<void> {
  if (isPruned) return;
  isPruned = true;
  try {
    const names = await listFolder(SHARED_VIEWS);
    const now = Date.now();
    const old = names.filter((name) => !(now - dateOfName(name) < KEPT_MS));
    await Promise.all(old.map((name) => removeFile(addressIn(SHARED_VIEWS, name))));
  } catch {
    // The next start of the app tries again.
  }
}

/** For another account. */
export const forgetSharedViews = (): Promise<void> => removeFile(SHARED_VIEWS);
