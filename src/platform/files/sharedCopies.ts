import { cacheFolder, removeFile } from '@/platform/files/fileSystem';

export const SHARE_COPIES = `${cacheFolder}share-named/`;
export const ALBUM_COPIES = `${cacheFolder}save-photos/`;

export async function forgetSharedFiles(): Promise<void> {
  await Promise.all([SHARE_COPIES, ALBUM_COPIES].map(removeFile));
}
