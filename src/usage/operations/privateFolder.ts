import { createQueue } from '@/lib/queue';
import { addressIn } from '@/platform/files/fileAddress';
import { cacheFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

/** Holds files from other people's accounts. Each opening of the operators' page has its own subfolder. */
const ROOT = cacheFolder && `${cacheFolder}admin-usage-private/`;

/** Subfolders in use, each with a function that stops the work on its files. */
const openFolders = new Map<string, () => Promise<void>>();
const runInTurn = createQueue();
/** True at first, because the app may have ended before it could delete its files. */
let hasLeftovers = true;

const removeLeftovers = () =>
  runInTurn(async () => {
    if (!hasLeftovers) return;
    for (const name of await listFolder(ROOT))
      if (!openFolders.has(name)) await removeFile(addressIn(ROOT, name));
    hasLeftovers = false;
  });

export function openPrivateFolder(name: string, dispose: () => Promise<void>): string | null {
  openFolders.set(name, dispose);
  return ROOT && `${addressIn(ROOT, name)}/`;
}

export async function removePrivateFolder(name: string): Promise<void> {
  openFolders.delete(name);
  await removeFile(addressIn(ROOT, name)).catch(() => {
    hasLeftovers = true;
  });
}

/** Deletes files that an earlier session has left. If that fails, the next call tries again. */
export const tidyPrivateFolder = (): Promise<void> => removeLeftovers().catch(() => {});

/** Stops all use of the files and deletes them. Rejects if some can't be deleted. */
export async function clearAdminUsageFiles(): Promise<void> {
  await Promise.allSettled([...openFolders.values()].map((dispose) => dispose()));
  hasLeftovers = true;
  if (ROOT) await removeLeftovers();
}
