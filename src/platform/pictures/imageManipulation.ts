import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

export type SquareJpeg = { edge: number; quality: number };
/** One side given: the other one follows. */
export type PictureSize = { width?: number; height?: number };

/** A JPEG has no clear parts: what one can see through comes out black. */
export type PictureFormat = 'jpeg' | 'webp';

export type OpenPicture = {
  readonly width: number;
  readonly height: number;
  resize(size: PictureSize): Promise<void>;
  /** Gives the address of a new file in the cache. `quality` from 0 to 1. */
  save(format: PictureFormat, quality: number): Promise<string>;
  /** Frees the pictures in memory: they are large, and nobody else does it in time. */
  release(): void;
};

/** The folder of everything that is saved here. */
export const OUTPUT_FOLDER = 'ImageManipulator/';

const FORMATS = { jpeg: SaveFormat.JPEG, webp: SaveFormat.WEBP };

/** Fails for what is no picture, and for formats that the device can't read. */
export async function openPicture(uri: string): Promise<OpenPicture> {
  const context = ImageManipulator.manipulate(uri);
  const held: { release(): void }[] = [context];
  const release = () => {
    for (const one of held.splice(0)) {
      try {
        one.release();
      } catch {
        // Released already.
      }
    }
  };
  const render = async () => {
    const image = await context.renderAsync();
    held.push(image);
    return image;
  };
  try {
    let image = await render();
    return {
      width: image.width,
      height: image.height,
      async resize(size) {
        context.resize(size);
        image = await render();
      },
      save: async (format, compress) => (await image.saveAsync({ compress, format: FORMATS[format] })).uri,
      release,
    };
  } catch (error) {
    release();
    throw error;
  }
}

/** Makes a JPEG of a square picture and gives its address. Fails for what is no picture. */
export async function squareJpeg(uri: string, { edge, quality }: SquareJpeg): Promise<string> {
  const picture = await openPicture(uri);
  try {
    await picture.resize({ width: edge, height: edge });
    return await picture.save('jpeg', quality);
  } finally {
    picture.release();
  }
}
