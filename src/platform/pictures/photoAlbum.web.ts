/*
 * Saves a picture or video as a browser download, which needs no permission, so `photosAllowed` is
 * true at once.
 */
import { downloadAs } from '../files/browserDownload';
import { type AlbumKind, albumExtension, albumFileName } from '../files/fileNames';
import { sniffExtension } from '../files/fileSignature';
import { displayUri } from '../files/fileSystem';

export const photosAllowed = async (): Promise<boolean> => true;

export async function saveToPhotos(uri: string, name: string, kind: AlbumKind): Promise<void> {
  const defaultExtension = kind === 'image' ? 'jpg' : 'mp4';
  // The content is read only if the wanted name has no usable extension; the kind decides last.
  const extension = albumExtension(name) ?? (await sniffExtension(uri)) ?? defaultExtension;
  downloadAs(await displayUri(uri), albumFileName(name, extension, kind));
}
