import { holdLibraryThumbnails } from '@/composer/library-photos/libraryThumbnails';
import { MAX_FILE_BYTES, type PickedFile } from '@/files/pickedFile';
import { t } from '@/i18n/translation';
import { readStart } from '@/platform/files/fileSystem';
import { sizeOnDisk } from '@/platform/files/filesOnDisk';
import { PNG_START_BYTES, readPngHeader } from './pngHeader';
import { type JpegEncoding, preparedJpeg, pruneManipulatorOutputs } from './preparationQueue';
import { shrinkFactor } from './shrinkFactor';
import { hasWebpAlpha, isMovingWebp } from './webpHeader';

const MB = 1024 * 1024;
const NORMAL = { encoding: { isBounded: true, quality: 0.7 }, timeoutMs: 15_000 };
const ORIGINAL = { encoding: { quality: 0.92 }, timeoutMs: 30_000 };
const MAX_PREPARED_BYTES = 6 * MB;
const MAX_UNPREPARED_BYTES = 20 * MB;
const MAX_CLEAR_PNG_BYTES = MB;

const SENT_AS_ORIGINAL = /^image\/(jpeg|jpg|png|gif|webp)$/i;
const READABLE_BY_SERVER = /^image\/(jpeg|jpg|png|gif|webp|heic|heif)$/i;

class ImageTooLargeError extends Error {
  override name = 'ImageTooLargeError';
  constructor() {
    super(t('attachments.imageTooLarge'));
  }
}

const renamed = (name: string, extension: string) =>
  `${name.replace(/\.[^.]*$/, '') || `image-${Date.now()}`}.${extension}`;

async function prepare(
  file: PickedFile,
  { encoding, timeoutMs }: { encoding: JpegEncoding; timeoutMs: number },
): Promise<PickedFile> {
  pruneManipulatorOutputs();
  const resumeThumbnails = holdLibraryThumbnails();
  const uri = await preparedJpeg(file.uri, encoding, timeoutMs).finally(resumeThumbnails);
  const size = await sizeOnDisk(uri);
  const [extension, mime] = encoding.keepsClear ? ['webp', 'image/webp'] : ['jpg', 'image/jpeg'];
  return { ...file, uri, name: renamed(file.name, extension), mime, size, isImage: true };
}

/** Null if the server can't read the file or it is too large. */
async function unchangedFile(file: PickedFile, maxBytes: number): Promise<PickedFile | null> {
  if (!READABLE_BY_SERVER.test(file.mime)) return null;
  const found = await sizeOnDisk(file.uri);
  const size = found || file.size;
  return found !== undefined && size && size <= maxBytes ? { ...file, size } : null;
}

/**
 * Null if the picture has no transparency. Transparent pictures can't become JPEGs: a black logo would be a
 * black square.
 */
function transparencyOf(start: Uint8Array): { isSmallPng: boolean } | null {
  const png = readPngHeader(start);
  if (!png) return hasWebpAlpha(start) ? { isSmallPng: false } : null;
  return png.hasAlpha ? { isSmallPng: shrinkFactor(png) === 1 } : null;
}

/**
 * Shrinks a picture and converts it to JPEG or, if it is transparent, to WebP. Animated pictures stay
 * unchanged. Fails with a message for the user if the result is too large.
 */
export async function normalizeImageForUpload(file: PickedFile): Promise<PickedFile> {
  const start = /^image\/(png|webp)$/i.test(file.mime)
    ? await readStart(file.uri, PNG_START_BYTES).catch(() => null)
    : null;
  if (/^image\/gif$/i.test(file.mime) || (start && isMovingWebp(start))) {
    const moving = await unchangedFile(file, MAX_UNPREPARED_BYTES);
    if (moving) return moving;
    throw new ImageTooLargeError();
  }
  const clear = start && transparencyOf(start);
  if (clear?.isSmallPng) {
    const small = await unchangedFile(file, MAX_CLEAR_PNG_BYTES);
    if (small) return small;
  }
  const encoding = { ...NORMAL.encoding, keepsClear: clear !== null };
  const prepared = await prepare(file, { ...NORMAL, encoding }).catch(() => null);
  if (!prepared) {
    const sendable = await unchangedFile(file, MAX_UNPREPARED_BYTES);
    if (sendable) return sendable;
  } else if ((prepared.size ?? 0) <= MAX_PREPARED_BYTES) return prepared;
  throw new ImageTooLargeError();
}

const encodedAnew = (file: PickedFile) => prepare(file, ORIGINAL);

/** Only formats that few apps can read are converted to JPEG. */
export async function originalImageForUpload(file: PickedFile): Promise<PickedFile> {
  if (SENT_AS_ORIGINAL.test(file.mime)) {
    return { ...file, size: (await sizeOnDisk(file.uri)) || file.size };
  }
  try {
    return await encodedAnew(file);
  } catch (error) {
    const sendable = await unchangedFile(file, MAX_FILE_BYTES);
    if (sendable) return sendable;
    throw error;
  }
}

/** Encoding a photo again removes the place and time from its metadata. */
export const imageForOthers = (file: PickedFile): Promise<PickedFile> =>
  /^image\/jpe?g$/i.test(file.mime) ? encodedAnew(file) : originalImageForUpload(file);

export const chatImageForUpload = (file: PickedFile): Promise<PickedFile> =>
  file.original ? originalImageForUpload(file) : normalizeImageForUpload(file);
