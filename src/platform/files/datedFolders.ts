import { listFolder, removeFile } from '@/platform/files/fileSystem';
import { randomUuid } from '@/platform/system/random';

const KEPT_MS = 3 * 24 * 60 * 60_000;

/** The folder's name starts with the current time, by which `sweepDatedFolders` finds old folders. */
export const datedFolder = (inside: string): string => `${inside}${Date.now().toString(36)}-${randomUuid()}/`;

export const dateOfName = (name: string): number => Number.parseInt(name.split('-')[0] ?? '', 36);

/** `inUse` returns the URIs of files that are still waiting to be sent; their folders stay. */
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
