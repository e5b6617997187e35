import { holdLibraryThumbnails } from '@/composer/library-photos/libraryThumbnails';
import { MAX_FILE_BYTES, type PickedFile } from '@/files/pickedFile';
import { t } from '@/i18n/translation';
import { readStart } from '@/platform/files/fileSystem';
import { sizeOnDisk } from '@/platform/files/filesOnDisk';
import { PNG_START_BYTES, readPngHeader } from './pngHeader';
import { type PictureEncoding, preparedJpeg, pruneManipulatorOutputs } from './preparationQueue';
import { shrinkFactor } from './shrinkFactor';
import { hasWebpAlpha, isAnimatedWebp } from './webpHeader';

const MB = 1024 * 1024;
const NORMAL = { encoding: { shrinks: true, quality: 0.7 }, timeoutMs: 15_000 };
const ORIGINAL = { encoding: { quality: 0.92 }, timeoutMs: 30_000 };
const MAX_CONVERTED_BYTES = 6 * MB;
const MAX_UNCONVERTED_BYTES = 20 * MB;
const MAX_TRANSPARENT_PNG_BYTES = MB;

const SENT_AS_ORIGINAL = /^image\/(jpeg|jpg|png|gif|webp)$/i;
const READABLE_BY_SERVER = /^image\/(jpeg|jpg|png|gif|webp|heic|heif)$/i;

class ImageTooLargeError extends Error {
  override name = 'ImageTooLargeError';
  constructor() {
    super(t('attachments.imageTooLarge'));
  }
}

const withExtension = (name: string, extension: string) =>
  `${name.replace(/\.[^.]*$/, '') || `image-${Date.now()}`}.${extension}`;

async function convert(
  file: PickedFile,
  { encoding, timeoutMs }: { encoding: PictureEncoding; timeoutMs: number },
): Promise<PickedFile> {
  pruneManipulatorOutputs();
  const resumeThumbnails = holdLibraryThumbnails();
  const uri = await preparedJpeg(file.uri, encoding, timeoutMs).finally(resumeThumbnails);
  const size = await sizeOnDisk(uri);
  const [extension, mime] = encoding.keepsTransparency ? ['webp', 'image/webp'] : ['jpg', 'image/jpeg'];
  return { ...file, uri, name: withExtension(file.name, extension), mime, size, isImage: true };
}

/** The file as it is, with its size. Null if it is gone, too large, or the server can't read it. */
async function unchangedFile(file: PickedFile, maxBytes: number): Promise<PickedFile | null> {
  if (!READABLE_BY_SERVER.test(file.mime)) return null;
  const bytesOnDisk = await sizeOnDisk(file.uri);
  if (bytesOnDisk === undefined) return null;
  const size = bytesOnDisk || file.size;
  return size && size <= maxBytes ? { ...file, size } : null;
}

/**
 * Null if the picture has no transparency. Transparent pictures can't become JPEGs: a black logo would be a
 * black square.
 */
function transparencyOf(firstBytes: Uint8Array): { isSmallPng: boolean } | null {
  const png = readPngHeader(firstBytes);
  if (!png) return hasWebpAlpha(firstBytes) ? { isSmallPng: false } : null;
  return png.hasAlpha ? { isSmallPng: shrinkFactor(png) === 1 } : null;
}

/**
 * Shrinks a picture and converts it to JPEG or, if it is transparent, to WebP. Animated pictures up to
 * 20 MB stay unchanged, larger ones become stills. Fails with a message for the user if the result is too large.
 */
export async function normalizeImageForUpload(file: PickedFile): Promise<PickedFile> {
  const firstBytes = /^image\/(png|webp)$/i.test(file.mime)
    ? await readStart(file.uri, PNG_START_BYTES).catch(() => null)
    : null;
  if (/^image\/gif$/i.test(file.mime) || (firstBytes && isAnimatedWebp(firstBytes))) {
    const animated = await unchangedFile(file, MAX_UNCONVERTED_BYTES);
    if (animated) return animated;
  }
  const transparency = firstBytes && transparencyOf(firstBytes);
  if (transparency?.isSmallPng) {
    const unchanged = await unchangedFile(file, MAX_TRANSPARENT_PNG_BYTES);
    if (unchanged) return unchanged;
  }
  const encoding = { ...NORMAL.encoding, keepsTransparency: transparency !== null };
  const converted = await convert(file, { ...NORMAL, encoding }).catch(() => null);
  if (converted && (converted.size ?? 0) <= MAX_CONVERTED_BYTES) return converted;
  // The server may be able to read a picture that the device can't convert.
  const unconverted = converted ? null : await unchangedFile(file, MAX_UNCONVERTED_BYTES);
  if (unconverted) return unconverted;
  throw new ImageTooLargeError();
}

const encodeAgain = (file: PickedFile) => convert(file, ORIGINAL);

/** Keeps the size of the picture. Only formats that few apps can read are converted to JPEG. */
export async function originalImageForUpload(file: PickedFile): Promise<PickedFile> {
  if (SENT_AS_ORIGINAL.test(file.mime)) {
    return { ...file, size: (await sizeOnDisk(file.uri)) || file.size };
  }
  try {
    return await encodeAgain(file);
  } catch (error) {
    const sendable = await unchangedFile(file, MAX_FILE_BYTES);
    if (sendable) return sendable;
    throw error;
  }
}

/** Encoding a photo again removes the place and time from its metadata. */
export const imageForOthers = (file: PickedFile): Promise<PickedFile> =>
  /^image\/jpe?g$/i.test(file.mime) ? encodeAgain(file) : originalImageForUpload(file);

export const chatImageForUpload = (file: PickedFile): Promise<PickedFile> =>
  file.original ? originalImageForUpload(file) : normalizeImageForUpload(file);
