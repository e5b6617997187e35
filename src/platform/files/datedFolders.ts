import { listFolder, removeFile } from '@/platform/files/fileSystem';
import { randomUuid } from '@/platform/system/random';

const KEPT_MS = 3 * 24 * 60 * 60_000;

/** For one copy of what somebody handed over. Its name begins with the time at which it is made. */
export const datedFolder = (inside: string): string => `${inside}${Date.now().toString(36)}-${randomUuid()}/`;

/** When something with such a name was made; NaN for all other names. */
export const dateOfName = (name: string): number => Number.parseInt(name.split('-')[0] ?? '', 36);

/** Removes copies that were sent, or given up, days ago. `inUse` gives the addresses of all that still wait. */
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
