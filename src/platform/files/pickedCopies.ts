import { addressIn } from '@/platform/files/fileAddress';
import { cacheFolder, documentFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

/** Chosen in the system's file picker. */
export const PICKED_COPIES = `${cacheFolder}picked/`;
/** Shared by other apps. */
export const INCOMING_COPIES = `${cacheFolder}incoming/`;
/** Chosen in the app's own photo picker. */
export const LIBRARY_COPIES = `${cacheFolder}library-picks/`;
/** Photos and videos that were taken or chosen: the library copies each of them and deletes none. */
export const TAKEN_PHOTOS = `${cacheFolder}ImagePicker/`;

/** Voice recordings that wait for their text. Android may empty the cache, in which recordings are made. */
export const KEPT_RECORDINGS = `${documentFolder}duriv-takes/`;

/** The audio recorder and the image library never delete their own files. */
const WRITTEN_BY_LIBRARIES = ['Audio', 'ImageManipulator'].map((name) => `${cacheFolder}${name}/`);

export async function removeUnusedPickedCopies(inUse: readonly string[]): Promise<void> {
  const folders = [
    PICKED_COPIES,
    INCOMING_COPIES,
    LIBRARY_COPIES,
    TAKEN_PHOTOS,
    KEPT_RECORDINGS,
    ...WRITTEN_BY_LIBRARIES,
  ];
  const copies = await Promise.all(
    folders.map(async (folder) => (await listFolder(folder)).map((name) => addressIn(folder, name))),
  );
  const unused = copies.flat().filter((copy) => !inUse.some((uri) => uri.startsWith(copy)));
  await Promise.allSettled(unused.map(removeFile));
}
