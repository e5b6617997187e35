import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

export type SquareJpeg = { edge: number; quality: number };
/** With only one side, the other one keeps the proportions. */
export type PictureSize = { width?: number; height?: number };

/** JPEG has no transparency: transparent parts become black. */
export type PictureFormat = 'jpeg' | 'webp';

export type OpenPicture = {
  readonly width: number;
  readonly height: number;
  resize(size: PictureSize): Promise<void>;
  /** Returns the URI of a new file in the cache. `quality` is from 0 to 1. */
  save(format: PictureFormat, quality: number): Promise<string>;
  /** Frees the memory. Garbage collection would be too late for large pictures. */
  release(): void;
};

export const OUTPUT_FOLDER = 'ImageManipulator/';

const FORMATS = { jpeg: SaveFormat.JPEG, webp: SaveFormat.WEBP };

/** Rejects if the file isn't a picture or has a format that the device can't read. */
export async function openPicture(uri: string): Promise<OpenPicture> {
  const context = ImageManipulator.manipulate(uri);
  const held: { release(): void }[] = [context];
  const release = () => {
    for (const one of held.splice(0)) {
      try {
        one.release();
      } catch {
        // The picture was already released.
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

/** Scales a square picture and returns the URI of the JPEG. Rejects if the file isn't a picture. */
export async function squareJpeg(uri: string, { edge, quality }: SquareJpeg): Promise<string> {
  const picture = await openPicture(uri);
  try {
    await picture.resize({ width: edge, height: edge });
    return await picture.save('jpeg', quality);
  } finally {
    picture.release();
  }
}
