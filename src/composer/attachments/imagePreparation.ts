import { holdLibraryThumbnails } from '@/composer/library-photos/libraryThumbnails';
import { t } from '@/i18n/translation';
import { readStart } from '@/platform/files/fileSystem';
import { sizeOnDisk } from '@/platform/files/filesOnDisk';
import { MAX_FILE_BYTES, type PickedFile } from './pickedFile';
import { PNG_START_BYTES, readPngHeader } from './pngHeader';
import { type JpegEncoding, preparedJpeg, pruneManipulatorOutputs } from './preparationQueue';
import { sendingScale } from './sendingScale';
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

/** "IMG_1.HEIC" becomes "IMG_1.jpg". */
const renamed = (name: string, extension: string) =>
  `${name.replace(/\.[^.]*$/, '') || `image-${Date.now()}`}.${extension}`;

async function prepare(
  file: PickedFile,
  { encoding, timeoutMs }: { encoding: JpegEncoding; timeoutMs: number },
): Promise<PickedFile> {
  const uri = await preparedJpeg(file.uri, encoding, timeoutMs);
  const size = await sizeOnDisk(uri);
  const [extension, mime] = encoding.keepsClear ? ['webp', 'image/webp'] : ['jpg', 'image/jpeg'];
  return { ...file, uri, name: renamed(file.name, extension), mime, size, isImage: true };
}

/** The file as it is, when the server can read it and it isn't too large; null otherwise. */
async function asItIs(file: PickedFile, maxBytes: number): Promise<PickedFile | null> {
  if (!READABLE_BY_SERVER.test(file.mime)) return null;
  const found = await sizeOnDisk(file.uri);
  const size = found || file.size;
  return found !== undefined && size && size <= maxBytes ? { ...file, size } : null;
}

/** Thumbnails wait for it, and old results are cleared up behind it. */
async function whilePreparing<T>(work: () => Promise<T>): Promise<T> {
  const release = holdLibraryThumbnails();
  pruneManipulatorOutputs();
  try {
    return await work();
  } finally {
    release();
  }
}

/** A picture that one can see through: as a JPEG a black logo would be a black square. */
function clearPicture(start: Uint8Array): { isSmallPng: boolean } | null {
  const png = readPngHeader(start);
  if (!png) return hasWebpAlpha(start) ? { isSmallPng: false } : null;
  return png.hasAlpha ? { isSmallPng: sendingScale(png) === 1 } : null;
}

/** A JPEG of bounded size; clear pictures stay clear, and animated ones move. Fails with a sentence for the user when the picture can't be brought below the limit. */
export async function normalizeImageForUpload(file: PickedFile): Promise<PickedFile> {
  const start = /^image\/(png|webp)$/i.test(file.mime)
    ? await readStart(file.uri, PNG_START_BYTES).catch(() => null)
    : null;
  if (/^image\/gif$/i.test(file.mime) || (start && isMovingWebp(start))) {
    const moving = await asItIs(file, MAX_UNPREPARED_BYTES);
    if (moving) return moving;
    throw new ImageTooLargeError();
  }
  const clear = start && clearPicture(start);
  if (clear?.isSmallPng) {
    const small = await asItIs(file, MAX_CLEAR_PNG_BYTES);
    if (small) return small;
  }
  return whilePreparing(async () => {
    const encoding = { ...NORMAL.encoding, keepsClear: clear !== null };
    const prepared = await prepare(file, { ...NORMAL, encoding }).catch(() => null);
    if (!prepared) {
      const sendable = await asItIs(file, MAX_UNPREPARED_BYTES);
      if (sendable) return sendable;
    } else if ((prepared.size ?? 0) <= MAX_PREPARED_BYTES) return prepared;
    throw new ImageTooLargeError();
  });
}

const encodedAnew = (file: PickedFile) => whilePreparing(() => prepare(file, ORIGINAL));

/** At full size; only formats that few can read become a JPEG. */
export async function originalImageForUpload(file: PickedFile): Promise<PickedFile> {
  if (SENT_AS_ORIGINAL.test(file.mime)) {
    return { ...file, size: (await sizeOnDisk(file.uri)) || file.size };
  }
  try {
    return await encodedAnew(file);
  } catch (error) {
    const sendable = await asItIs(file, MAX_FILE_BYTES);
    if (sendable) return sendable;
    throw error;
  }
}

/** For pictures that other people get. A photo that is encoded anew no longer says where and when it was taken. */
export const imageForOthers = (file: PickedFile): Promise<PickedFile> =>
  /^image\/jpe?g$/i.test(file.mime) ? encodedAnew(file) : originalImageForUpload(file);

export const chatImageForUpload = (file: PickedFile): Promise<PickedFile> =>
  file.original ? originalImageForUpload(file) : normalizeImageForUpload(file);
