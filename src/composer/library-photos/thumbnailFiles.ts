import {
  cacheFolder,
  fileInfo,
  listFolder,
  makeFolder,
  moveFile,
  removeFile,
} from '@/platform/files/fileSystem';
import { withTimeout } from '@/platform/system/nativeCalls';

const FOLDER = `${cacheFolder}library-thumbs/`;
const MOST_FILES = 600;
const DISK_MS = 1200;

const names = new Set<string>();
let preparing: Promise<boolean> | null = null;

export const safeName = (text: string) => text.replace(/[^a-z0-9]+/gi, '_').replace(/^_+|_+$/g, '');

const nameOf = (key: string) => `${safeName(key)}.jpg`;

async function prepare(): Promise<boolean> {
  const found = await listFolder(FOLDER);
  if (found.length > MOST_FILES) await removeFile(FOLDER);
  else for (const name of found) names.add(name);
  await makeFolder(FOLDER);
  return true;
}

/** False if the folder can't be created. Thumbnails then stay where they were made. */
export function prepareThumbDir(): Promise<boolean> {
  if (!cacheFolder) return Promise.resolve(false);
  preparing ??= prepare().catch(() => {
    preparing = null;
    return false;
  });
  return withTimeout(preparing, DISK_MS).catch(() => false);
}

export async function diskThumbnail(key: string): Promise<string | null> {
  const name = nameOf(key);
  if (!(await prepareThumbDir()) || !names.has(name)) return null;
  const info = await withTimeout(fileInfo(FOLDER + name), DISK_MS).catch(() => null);
  if (info && !info.exists) names.delete(name);
  return info?.exists ? FOLDER + name : null;
}

/** Moves a thumbnail into the folder. Returns its URI, also if that fails. */
export async function keepThumbnail(key: string, made: string): Promise<string> {
  const name = nameOf(key);
  try {
    if (!(await prepareThumbDir())) return made;
    await moveFile(made, FOLDER + name);
    names.add(name);
    return FOLDER + name;
  } catch {
    return made;
  }
}
