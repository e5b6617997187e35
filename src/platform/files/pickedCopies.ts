import { addressIn } from '@/platform/files/fileAddress';
import { cacheFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

/** Of files that were chosen. */
export const PICKED_COPIES = `${cacheFolder}picked/`;
/** Of what other apps hand over. */
export const INCOMING_COPIES = `${cacheFolder}incoming/`;
/** Of photos and videos that were picked in the app's own view of the library. */
export const LIBRARY_COPIES = `${cacheFolder}library-picks/`;

/** Of the photo picker, which also has the camera write there. */
export const TAKEN_PHOTOS = `${cacheFolder}ImagePicker/`;

/** The recorder and the picture tools of phones write here, and nobody clears up behind them either. */
const WRITTEN_BY_LIBRARIES = ['Audio', 'ImageManipulator'].map((name) => `${cacheFolder}${name}/`);

/** Removes all copies but those that somebody still means to send. */
export async function removePickedCopies(inUse: readonly string[]): Promise<void> {
  const folders = [PICKED_COPIES, INCOMING_COPIES, LIBRARY_COPIES, TAKEN_PHOTOS, ...WRITTEN_BY_LIBRARIES];
  const copies = await Promise.all(
    folders.map(async (folder) => (await listFolder(folder)).map((name) => addressIn(folder, name))),
  );
  const unused = copies.flat().filter((copy) => !inUse.some((uri) => uri.startsWith(copy)));
  await Promise.allSettled(unused.map(removeFile));
}
