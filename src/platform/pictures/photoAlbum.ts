import { getPermissionsAsync, requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';
import { addressIn, folderOf, nameOf } from '../files/fileAddress';
import { type AlbumKind, albumExtension, albumFileName } from '../files/fileNames';
import { sniffExtension } from '../files/fileSignature';
import { copyFile, removeFile } from '../files/fileSystem';
import { ALBUM_COPIES } from '../files/handedCopies';
import { whileAsked } from '../system/appLeft';
import { randomUuid } from '../system/random';

const USUAL = { image: 'jpg', video: 'mp4' } as const;

/** Whether pictures may be added to the photo library; the user is asked as long as that is possible. */
export const photosAllowed = async (): Promise<boolean> =>
  (await getPermissionsAsync(true)).granted ||
  (await whileAsked(() => requestPermissionsAsync(true))).granted;

/** Phones tell a video from a picture by the end of its address, but only where no such sign stands in the name. */
const intoLibrary = (uri: string) =>
  saveToLibraryAsync(uri.replace(/[!'~]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`));

/** Puts a picture or video of this device into the photo library, under a name that people understand. */
export async function saveToPhotos(uri: string, name: string, kind: AlbumKind): Promise<void> {
  const extension =
    albumExtension(name) ?? albumExtension(nameOf(uri)) ?? (await sniffExtension(uri)) ?? USUAL[kind];
  const albumName = albumFileName(name, extension, kind);
  if (nameOf(uri) === albumName) return intoLibrary(uri);

  const copy = addressIn(`${addressIn(ALBUM_COPIES, randomUuid())}/`, albumName);
  try {
    await copyFile(uri, copy);
    await intoLibrary(copy);
  } finally {
    removeFile(folderOf(copy)).catch(() => {});
  }
}
