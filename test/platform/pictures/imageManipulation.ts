import type * as Device from '@/platform/pictures/imageManipulation';
import { cacheFolder, readBase64, writeBase64 } from '../files/fileSystem';

export type {
  OpenPicture,
  PictureFormat,
  PictureSize,
  SquareJpeg,
} from '@/platform/pictures/imageManipulation';

export const OUTPUT_FOLDER = 'ImageManipulator/';

/** How the device handles the next pictures. */
export const studio = {
  size: { width: 4000, height: 3000 },
  /** The size of saved files; null: as large as the source. */
  savedBytes: null as number | null,
  log: [] as string[],
  held: 0,
  /** Saving waits for this promise. */
  pause: Promise.resolve(),
};

let made = 0;

/** Keeps the bytes, so that tests choose the size of the result. Fails for a missing file. */
export const squareJpeg: typeof Device.squareJpeg = async (uri) => {
  made += 1;
  const result = `${cacheFolder}${OUTPUT_FOLDER}${made}.jpg`;
  await writeBase64(result, await readBase64(uri));
  return result;
};

export const openPicture: typeof Device.openPicture = async (uri) => {
  const content = await readBase64(uri);
  studio.held += 1;
  studio.log.push(`open ${uri}`);
  return {
    ...studio.size,
    async resize({ width = 'auto', height = 'auto' }) {
      studio.log.push(`resize ${width} x ${height}`);
    },
    async save(format, quality) {
      await studio.pause;
      studio.log.push(`save ${quality}${format === 'jpeg' ? '' : ` ${format}`}`);
      made += 1;
      const result = `${cacheFolder}${OUTPUT_FOLDER}${made}.jpg`;
      const source = Buffer.from(content, 'base64').toString('latin1');
      // The library writes no Exif data.
      const encoded = Buffer.from(source.replace(/Exif\0\0[^\xff]*/, ''), 'latin1');
      const { savedBytes } = studio;
      await writeBase64(
        result,
        (savedBytes === null ? encoded : Buffer.alloc(savedBytes)).toString('base64'),
      );
      return result;
    },
    release() {
      studio.held -= 1;
    },
  };
};
