import { cacheFolder, removeFile } from '@/platform/files/fileSystem';

/** Copies of files under the names that people know, for other apps and for the album. */
export const SHARE_COPIES = `${cacheFolder}share-named/`;
export const ALBUM_COPIES = `${cacheFolder}save-photos/`;

/** For another account. */
export async function forgetSharedFiles(): Promise<void> {
  await Promise.all([SHARE_COPIES, ALBUM_COPIES].map(removeFile));
}
