import { datedFolder } from '@/platform/files/datedFolders';
import { addressIn, nameOf } from '@/platform/files/fileAddress';
import { sizeOnDisk } from '@/platform/files/filesOnDisk';
import { PICKED_COPIES } from '@/platform/files/pickedCopies';
import { type FilePart, type ReadableFile, rebuildFile } from '@/platform/files/rebuildFile';
import { imageEncodedAnew } from '../imagePreparation';
import type { PickedFile } from '../pickedFile';
import { textAt } from './fileParts';
import { heifParts } from './heifParts';
import { jpegParts } from './jpegParts';
import { pngParts } from './pngParts';
import { webpParts } from './webpParts';

/** By the first bytes. */
const KINDS = [
  { begins: /^\xff\xd8/, partsOf: jpegParts },
  { begins: /^\x89PNG/, partsOf: pngParts },
  { begins: /^RIFF.{4}WEBP/s, partsOf: webpParts },
  { begins: /^.{4}ftyp/s, partsOf: heifParts },
];

async function partsToKeep(file: ReadableFile): Promise<readonly FilePart[] | null> {
  const start = textAt(await file.read(0, 12), 0, 12);
  const kind = KINDS.find(({ begins }) => begins.test(start));
  return kind ? kind.partsOf(file) : null;
}

/**
 * A photo that other people get: it no longer says where, when and with which device it was taken. What it looks like
 * stays, down to the last bit, unless the file is built in a way that nobody here understands.
 */
export async function withoutTraces(photo: PickedFile): Promise<PickedFile> {
  const uri = addressIn(datedFolder(PICKED_COPIES), nameOf(photo.uri));
  try {
    if (!(await rebuildFile(photo.uri, uri, partsToKeep))) return photo;
  } catch {
    return imageEncodedAnew(photo);
  }
  return { ...photo, uri, size: await sizeOnDisk(uri) };
}
