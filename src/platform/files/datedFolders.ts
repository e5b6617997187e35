import { listFolder, removeFile } from '@/platform/files/fileSystem';
import { randomUuid } from '@/platform/system/random';

const KEPT_MS = 3 * 24 * 60 * 60_000;

/** A new folder for one copied file. Its name starts with the current time, so that old copies can be found. */
export const datedFolder = (inside: string): string => `${inside}${Date.now().toString(36)}-${randomUuid()}/`;

/** The time in such a folder's name, in milliseconds; NaN for any other name. */
export const dateOfName = (name: string): number => Number.parseInt(name.split('-')[0] ?? '', 36);

/**
 * Removes copies older than three days. `inUse` returns the URIs of files that are still waiting to be sent,
 * which stay.
 */
export async function sweepDatedFolders(
  inside: string,
  inUse: () => Promise<readonly string[]>,
  now = Date.now(),
): Promise<void> {
  const folders = await listFolder(inside).catch(() => []);
  const old = folders.filter((name) => now - dateOfName(name) > KEPT_MS);
  if (!old.length) return;
  const waiting = await inUse();
  for (const folder of old.map((name) => `${inside}${name}/`)) {
    if (!waiting.some((uri) => uri.startsWith(folder))) await removeFile(folder).catch(() => {});
  }
}
