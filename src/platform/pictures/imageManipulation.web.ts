/*
 * Opens, resizes and saves pictures in the browser by means of a canvas. `readPicture` decodes the
 * file once, `resize` only notes the wanted size, and `saveCropped` does the drawing, encodes the
 * result and writes it to a new file in the cache folder. Each save draws from the decoded source,
 * so repeated resizes don't add up to a loss of detail. The source must therefore stay open until
 * the last save is done.
 */
import { readContent, writeContent } from '../files/browserFiles';
import { cacheFolder } from '../files/fileSystem';
import { randomUuid } from '../system/random';
import type { OpenPicture, PictureFormat, PictureSize, SquareJpeg } from './imageManipulation';

export type { OpenPicture, PictureFormat, PictureSize, SquareJpeg } from './imageManipulation';

export const OUTPUT_FOLDER = 'ImageManipulator/';

type CropArea = { x: number; y: number; width: number; height: number };

type DecodedPicture = {
  source: ImageBitmap | HTMLImageElement;
  width: number;
  height: number;
  release(): void;
};

async function readPicture(uri: string): Promise<DecodedPicture> {
  const content = await readContent(uri);
  const bitmap = await createImageBitmap(content).catch(() => null);
  if (bitmap)
    return {
      source: bitmap,
      width: bitmap.width,
      height: bitmap.height,
      release: () => bitmap.close(),
    };
  // `img` can also show incomplete files, which `createImageBitmap` refuses.
  const image = new Image();
  // The address must last until the image is decoded. It is revoked even if decoding fails, and
  // that failure still reaches the caller.
  const address = URL.createObjectURL(content);
  image.src = address;
  await image.decode().finally(() => URL.revokeObjectURL(address));
  return { source: image, width: image.naturalWidth, height: image.naturalHeight, release() {} };
}

async function saveCropped(
  picture: DecodedPicture,
  crop: CropArea,
  size: { width: number; height: number },
  format: PictureFormat,
  quality: number,
) {
  const canvas = document.createElement('canvas');
  canvas.width = size.width;
  canvas.height = size.height;
  const context = canvas.getContext('2d');
  if (context) {
    if (format === 'jpeg') {
      // JPEG would turn transparent parts black.
      context.fillStyle = '#fff';
      context.fillRect(0, 0, size.width, size.height);
    }
    context.drawImage(picture.source, crop.x, crop.y, crop.width, crop.height, 0, 0, size.width, size.height);
  }
  // `toBlob` reports a failure as null rather than as an error, for example when a side of the
  // canvas is 0.
  const content = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, `image/${format}`, quality),
  );
  if (!content) throw new Error('The picture could not be saved');
  // A random name keeps one save from overwriting another.
  const uri = `${cacheFolder}${OUTPUT_FOLDER}${randomUuid()}.${format}`;
  await writeContent(uri, content);
  return uri;
}

export async function openPicture(uri: string): Promise<OpenPicture> {
  const picture = await readPicture(uri);
  const { width, height } = picture;
  let size = { width, height };
  return {
    width,
    height,
    async resize(newSize: PictureSize) {
      // A missing side counts as 0, which `||` passes over, so the other side sets the scale; with
      // neither it is 1. A picture of 4000 x 3000 with only a width of 1000 gets 0.25 and becomes
      // 1000 x 750. The scale refers to the decoded picture, not to the last resize. If both sides
      // are given, they are taken as they are.
      const scale = (newSize.width ?? 0) / width || (newSize.height ?? 0) / height || 1;
      size = {
        width: newSize.width ?? Math.max(1, Math.round(width * scale)),
        height: newSize.height ?? Math.max(1, Math.round(height * scale)),
      };
    },
    save: (format, quality) => saveCropped(picture, { x: 0, y: 0, width, height }, size, format, quality),
    release: picture.release,
  };
}

/** Crops to the centre, because browsers don't let the user crop the picture. */
export async function squareJpeg(uri: string, { sideLength, quality }: SquareJpeg): Promise<string> {
  const picture = await readPicture(uri);
  const side = Math.min(picture.width, picture.height);
  // A picture of 4000 x 3000 gives a side of 3000, with 500 pixels cut off at the left and right
  // and none above or below.
  const centre = {
    x: (picture.width - side) / 2,
    y: (picture.height - side) / 2,
    width: side,
    height: side,
  };
  try {
    return await saveCropped(picture, centre, { width: sideLength, height: sideLength }, 'jpeg', quality);
  } finally {
    picture.release();
  }
}
