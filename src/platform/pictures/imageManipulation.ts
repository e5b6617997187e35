/*
 * Wraps the native image library so that callers get one open picture, which they can resize and
 * then save. `openPicture` renders once to learn the size, and each resize renders anew. All
 * native objects made on the way are collected until `release` frees them. Whoever opens a picture
 * must release it, as `squareJpeg` does even when a step fails.
 */
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

export type SquareJpeg = { sideLength: number; quality: number };
/** If one side is missing, the picture keeps its proportions. */
export type PictureSize = { width?: number; height?: number };

export type PictureFormat = 'jpeg' | 'webp';

/**
 * `width` and `height` are those found on opening; `resize` doesn't change them.
 */
export type OpenPicture = {
  readonly width: number;
  readonly height: number;
  resize(size: PictureSize): Promise<void>;
  save(format: PictureFormat, quality: number): Promise<string>;
  release(): void;
};

/** Where the library saves pictures, in the cache folder. */
export const OUTPUT_FOLDER = 'ImageManipulator/';

const FORMATS = { jpeg: SaveFormat.JPEG, webp: SaveFormat.WEBP };

export async function openPicture(uri: string): Promise<OpenPicture> {
  const context = ImageManipulator.manipulate(uri);
  const nativeObjects: { release(): void }[] = [context];
  const release = () => {
    // `splice(0)` empties the list as it hands it over, so a second `release` finds nothing to
    // free.
    for (const one of nativeObjects.splice(0)) {
      try {
        one.release();
      } catch {
        // The picture was already released.
      }
    }
  };
  const render = async () => {
    const image = await context.renderAsync();
    nativeObjects.push(image);
    return image;
  };
  try {
    let image = await render();
    return {
      width: image.width,
      height: image.height,
      async resize(size) {
        context.resize(size);
        // `save` reads this variable when it is called, so a resize must be awaited first, or the
        // older rendering is saved.
        image = await render();
      },
      save: async (format, compress) => (await image.saveAsync({ compress, format: FORMATS[format] })).uri,
      release,
    };
  } catch (error) {
    // If the first rendering fails, the caller gets no object to release, so the context is freed
    // here.
    release();
    throw error;
  }
}

/** The picture must already be square. */
export async function squareJpeg(uri: string, { sideLength, quality }: SquareJpeg): Promise<string> {
  const picture = await openPicture(uri);
  try {
    await picture.resize({ width: sideLength, height: sideLength });
    return await picture.save('jpeg', quality);
  } finally {
    picture.release();
  }
}
