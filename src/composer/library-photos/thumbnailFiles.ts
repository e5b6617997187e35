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
const MAX_FILES = 600;
const DISK_TIMEOUT_MS = 1200;

const storedNames = new Set<string>();
let preparing: Promise<boolean> | null = null;

export const safeName = (text: string) => text.replace(/[^a-z0-9]+/gi, '_').replace(/^_+|_+$/g, '');

const nameOf = (key: string) => `${safeName(key)}.jpg`;

async function prepare(): Promise<boolean> {
  const existing = await listFolder(FOLDER);
  if (existing.length > MAX_FILES) await removeFile(FOLDER);
  else for (const name of existing) storedNames.add(name);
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
  return withTimeout(preparing, DISK_TIMEOUT_MS).catch(() => false);
}

export async function diskThumbnail(key: string): Promise<string | null> {
  const name = nameOf(key);
  if (!(await prepareThumbDir()) || !storedNames.has(name)) return null;
  const info = await withTimeout(fileInfo(FOLDER + name), DISK_TIMEOUT_MS).catch(() => null);
  if (info && !info.exists) storedNames.delete(name);
  return info?.exists ? FOLDER + name : null;
}

/** Moves a thumbnail into the folder and returns its new URI, or the old one if it can't be moved. */
export async function storeThumbnail(key: string, temporaryUri: string): Promise<string> {
  const name = nameOf(key);
  try {
    if (!(await prepareThumbDir())) return temporaryUri;
    await moveFile(temporaryUri, FOLDER + name);
    storedNames.add(name);
    return FOLDER + name;
  } catch {
    return temporaryUri;
  }
}
