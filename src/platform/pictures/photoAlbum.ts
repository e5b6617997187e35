/*
 * Saves a picture or video to the system's album under a wanted name. The album is given only a
 * file, so the name has to be that of the file: `saveToPhotos` works out the name and, unless the
 * file already bears it, saves a renamed copy that is removed afterwards.
 */
import { getPermissionsAsync, requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';
import { addressIn, folderOf, nameOf } from '../files/fileAddress';
import { type AlbumKind, albumExtension, albumFileName } from '../files/fileNames';
import { sniffExtension } from '../files/fileSignature';
import { copyFile, removeFile } from '../files/fileSystem';
import { ALBUM_COPIES } from '../files/sharedCopies';
import { duringSystemDialog } from '../system/appLeft';
import { randomUuid } from '../system/random';

const DEFAULT_EXTENSION = { image: 'jpg', video: 'mp4' } as const;

/**
 * The dialog appears only if access hasn't been granted yet.
 */
export const photosAllowed = async (): Promise<boolean> =>
  (await getPermissionsAsync(true)).granted ||
  (await duringSystemDialog(() => requestPermissionsAsync(true))).granted;

/** Android recognises a video by its extension, but finds none in a URI that contains "!", "'" or "~". */
const saveToAlbum = (uri: string) =>
  saveToLibraryAsync(uri.replace(/[!'~]/g, (character) => `%${character.charCodeAt(0).toString(16)}`));

export async function saveToPhotos(uri: string, name: string, kind: AlbumKind): Promise<void> {
  // The first answer counts: wanted name, file name, content, then kind. An image whose names and
  // content tell nothing becomes a "jpg".
  const extension =
    albumExtension(name) ??
    albumExtension(nameOf(uri)) ??
    (await sniffExtension(uri)) ??
    DEFAULT_EXTENSION[kind];
  const albumName = albumFileName(name, extension, kind);
  if (nameOf(uri) === albumName) return saveToAlbum(uri);

  // A folder of its own keeps copies with equal names apart and can be removed whole.
  const copy = addressIn(`${addressIn(ALBUM_COPIES, randomUuid())}/`, albumName);
  try {
    await copyFile(uri, copy);
    await saveToAlbum(copy);
  } finally {
    // Not awaited, and its failure is dropped, so that tidying up neither delays nor hides the
    // outcome of saving.
    removeFile(folderOf(copy)).catch(() => {});
  }
}
