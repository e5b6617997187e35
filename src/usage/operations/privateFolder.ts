import { createQueue } from '@/lib/queue';
import { addressIn } from '@/platform/files/fileAddress';
import { cacheFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

/** Files from other people's accounts. Each opening of the operators' page has its own folder. */
const ROOT = cacheFolder && `${cacheFolder}admin-usage-private/`;

/** Folders in use, with the functions that end their use. */
const open = new Map<string, () => Promise<void>>();
const inTurn = createQueue();
/** The app may have ended before it could delete them. */
let hasLeftovers = true;

const removeLeftovers = () =>
  inTurn(async () => {
    if (!hasLeftovers) return;
    for (const name of await listFolder(ROOT)) if (!open.has(name)) await removeFile(addressIn(ROOT, name));
    hasLeftovers = false;
  });

/** Null if the device has no cache folder. */
export function openPrivateFolder(name: string, dispose: () => Promise<void>): string | null {
  open.set(name, dispose);
  return ROOT && `${addressIn(ROOT, name)}/`;
}

export async function removePrivateFolder(name: string): Promise<void> {
  open.delete(name);
  await removeFile(addressIn(ROOT, name)).catch(() => {
    hasLeftovers = true;
  });
}

/** Deletes leftovers before new files arrive. What can't be deleted now is tried again next time. */
export const tidyPrivateFolder = (): Promise<void> => removeLeftovers().catch(() => {});

/** Stops all use of the files and deletes them. Rejects if they can't be deleted. */
export async function clearAdminUsageFiles(): Promise<void> {
  await Promise.allSettled([...open.values()].map((dispose) => dispose()));
  hasLeftovers = true;
  if (ROOT) await removeLeftovers();
}
