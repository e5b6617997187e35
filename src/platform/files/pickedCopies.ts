import { addressIn } from '@/platform/files/fileAddress';
import { cacheFolder, listFolder, removeFile } from '@/platform/files/fileSystem';

export const PICKED_COPIES = `${cacheFolder}picked/`;
/** Copies of files shared by other apps. */
export const INCOMING_COPIES = `${cacheFolder}incoming/`;

/** The system's photo picker and the camera write here. */
export const TAKEN_PHOTOS = `${cacheFolder}ImagePicker/`;

/** Folders of the audio recorder and the image library, which never delete their files. */
const WRITTEN_BY_LIBRARIES = ['Audio', 'ImageManipulator'].map((name) => `${cacheFolder}${name}/`);

/** Removes all copies except `inUse`, the URIs of files that are still waiting to be sent. */
export async function removePickedCopies(inUse: readonly string[]): Promise<void> {
  const folders = [PICKED_COPIES, INCOMING_COPIES, TAKEN_PHOTOS, ...WRITTEN_BY_LIBRARIES];
  const copies = await Promise.all(
    folders.map(async (folder) => (await listFolder(folder)).map((name) => addressIn(folder, name))),
  );
  const unused = copies.flat().filter((copy) => !inUse.some((uri) => uri.startsWith(copy)));
  await Promise.allSettled(unused.map(removeFile));
}
