import { createQueue } from '@/lib/queue';
import { addressIn } from '@/platform/files/fileAddress';
import { cacheFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

/** Files of other people's accounts, each opening of the operators' page with a folder of its own. */
const ROOT = cacheFolder && `${cacheFolder}admin-usage-private/`;

/** Folders in use, by name, each with what ends its use. */
const open = new Map<string, () => Promise<void>>();
const inTurn = createQueue();
/** An earlier run of the app may have ended before it could clean up. */
let hasLeftovers = true;

const removeLeftovers = () =>
  inTurn(async () => {
    if (!hasLeftovers) return;
    for (const name of await listFolder(ROOT)) if (!open.has(name)) await removeFile(addressIn(ROOT, name));
    hasLeftovers = false;
  });

/** Null where the device has no place for it. */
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

/** Before anything new comes in. What can't be removed now is tried again the next time. */
export const tidyPrivateFolder = (): Promise<void> => removeLeftovers().catch(() => {});

/** Ends whatever uses the files, and removes them all. Fails when they can't be removed. */
export async function clearAdminUsageFiles(): Promise<void> {
  await Promise.allSettled([...open.values()].map((dispose) => dispose()));
  hasLeftovers = true;
  if (ROOT) await removeLeftovers();
}
