/*
 * Copies a photo or video from the device's library into a cache folder and describes the copy by
 * address, name, type and size. The folder is prepared once, then a finished copy of the same item
 * is looked for, and only if there is none is the item copied under a temporary name and moved to
 * its final one. The extension comes from the content where possible, and name and type are then
 * derived from it.
 */
import { filesInDrafts } from '@/composer/drafts/composerDrafts';
import { addressIn } from '@/platform/files/fileAddress';
import { sniffExtension } from '@/platform/files/fileSignature';
import {
  cacheFolder,
  copyFile,
  fileInfo,
  listFolder,
  makeFolder,
  moveFile,
} from '@/platform/files/fileSystem';
import { removeOldFiles } from '@/platform/files/filesOnDisk';
import { LIBRARY_COPIES } from '@/platform/files/pickedCopies';
import { assetUri, type LibraryAsset } from '@/platform/pictures/libraryAssets';
import { withTimeout } from '@/platform/system/nativeCalls';
import { safeName } from './thumbnailFiles';

const MAX_AGE_MS = 7 * 24 * 60 * 60_000;
const COPY_TIMEOUT_MS = { photo: 90_000, video: 300_000 };
const UNFINISHED_MARK = '.part';

/** `mime`, `ext` and `name` are for files that don't say what they are. */
type Kind = { mimes: Readonly<Record<string, string>>; mime: string; ext: string; name: string };
const KINDS: Readonly<Record<LibraryAsset['mediaType'], Kind>> = {
  photo: {
    mimes: {
      avif: 'image/avif',
      gif: 'image/gif',
      heic: 'image/heic',
      heif: 'image/heif',
      jpeg: 'image/jpeg',
      jpg: 'image/jpeg',
      png: 'image/png',
      webp: 'image/webp',
    },
    mime: 'image/jpeg',
    ext: 'jpg',
    name: 'photo',
  },
  video: {
    mimes: { m4v: 'video/x-m4v', mov: 'video/quicktime', mp4: 'video/mp4', webm: 'video/webm' },
    mime: 'video/mp4',
    ext: 'mov',
    name: 'video',
  },
};

let folderReady: Promise<boolean> | null = null;

async function prepareFolder(): Promise<boolean> {
  if (!cacheFolder) return false;
  await makeFolder(LIBRARY_COPIES);
  // Old copies that can't be removed don't stop new ones from being made.
  await removeOldFiles(LIBRARY_COPIES, MAX_AGE_MS, filesInDrafts).catch(() => {});
  return true;
}

type AssetCopy = { uri: string; name: string; mime: string; size?: number };

async function describeCopy(asset: LibraryAsset, uri: string): Promise<AssetCopy | null> {
  const info = await fileInfo(uri);
  if (!info.exists) return null;
  const kind = KINDS[asset.mediaType];
  const ext = uri.slice(uri.lastIndexOf('.') + 1);
  // The title keeps the file name without its last extension, so `p/1.x` with a copy ending in
  // `gif` becomes `p/1.gif`. A missing name, or one like `.x`, gives `photo` or `video`.
  const title = (asset.filename ?? '').replace(/\.[^.]*$/, '') || kind.name;
  return { uri, name: `${title}.${ext}`, mime: kind.mimes[ext] ?? kind.mime, size: info.size };
}

async function extensionOf(asset: LibraryAsset, uri: string): Promise<string> {
  const { mimes, ext } = KINDS[asset.mediaType];
  const sniffed = await sniffExtension(uri);
  // Content wins over the file name, but only with an extension listed for this media type.
  // Otherwise the name's own ending counts, in lower case, and last the default.
  if (sniffed && Object.hasOwn(mimes, sniffed)) return sniffed;
  return /\.([a-z0-9]{1,5})$/i.exec(asset.filename ?? '')?.[1]?.toLowerCase() ?? ext;
}

/**
 * For photos and videos that the user chooses in a grid: other code can only read the copy. Null if the copy
 * can't be made.
 */
export async function copyLibraryAsset(asset: LibraryAsset): Promise<AssetCopy | null> {
  // Calls that overlap share this promise, so the folder is prepared once.
  folderReady ??= prepareFolder().catch(() => false);
  if (!(await folderReady)) return null;
  // The modification time is part of the name, so an item that was edited later gets a new copy.
  const baseName = `${safeName(asset.id)}-${Math.round(asset.modificationTime ?? 0)}`;

  for (const name of await listFolder(LIBRARY_COPIES)) {
    // The dot keeps `a-5` from matching `a-51.jpg`. Unfinished copies also start with `a-5.`, so
    // their mark has to rule them out.
    if (!name.startsWith(`${baseName}.`) || name.includes(UNFINISHED_MARK)) continue;
    const copy = await describeCopy(asset, addressIn(LIBRARY_COPIES, name));
    // An empty copy doesn't count, and the item is copied again.
    if (copy?.size) return copy;
  }

  const unfinishedUri = addressIn(LIBRARY_COPIES, `${baseName}${UNFINISHED_MARK}${Date.now().toString(36)}`);
  const copying = assetUri(asset.id).then((address) => copyFile(address, unfinishedUri));
  await withTimeout(copying, COPY_TIMEOUT_MS[asset.mediaType]);
  const uri = addressIn(LIBRARY_COPIES, `${baseName}.${await extensionOf(asset, unfinishedUri)}`);
  // Moving comes last, so a copy that broke off never carries a name that the search above
  // accepts.
  await moveFile(unfinishedUri, uri);
  return describeCopy(asset, uri);
}
