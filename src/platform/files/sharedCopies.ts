import { cacheFolder, removeFile } from '@/platform/files/fileSystem';

// Copies under the names that other apps see.
export const SHARE_COPIES = `${cacheFolder}share-named/`;
export const ALBUM_COPIES = `${cacheFolder}save-photos/`;

/** For a sign-out. */
export async function forgetSharedFiles(): Promise<void> {
  await Promise.all([SHARE_COPIES, ALBUM_COPIES].map(removeFile));
}
