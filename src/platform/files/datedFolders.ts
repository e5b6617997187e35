import { listFolder, removeFile } from '@/platform/files/fileSystem';
import { randomUuid } from '@/platform/system/random';

export const MAX_AGE_MS = 3 * 24 * 60 * 60_000;

/** The folder's name starts with the current time, by which `sweepDatedFolders` finds old folders. */
export const datedFolder = (parentUri: string): string =>
  `${parentUri}${Date.now().toString(36)}-${randomUuid()}/`;

export const dateOfName = (name: string): number => Number.parseInt(name.split('-')[0] ?? '', 36);

/** `inUse` returns the URIs of files that are still waiting to be sent; their folders stay. */
export async function sweepDatedFolders(
  parentUri: string,
  inUse: () => Promise<readonly string[]>,
  now = Date.now(),
): Promise<void> {
  const folders = await listFolder(parentUri).catch(() => []);
  const old = folders.filter((name) => now - dateOfName(name) > MAX_AGE_MS);
  if (!old.length) return;
  const urisInUse = await inUse();
  for (const folder of old.map((name) => `${parentUri}${name}/`)) {
    if (!urisInUse.some((uri) => uri.startsWith(folder))) await removeFile(folder).catch(() => {});
  }
}
