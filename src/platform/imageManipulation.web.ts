import { readContent, writeContent } from './browserFiles';
import { cacheFolder } from './fileSystem';
import { randomUuid } from './random';

export type SquareJpeg = { edge: number; quality: number };

/** Takes the middle of the picture: a browser's picker lets nobody cut a square out of it. */
export async function squareJpeg(uri: string, { edge, quality }: SquareJpeg): Promise<string> {
  const picture = await createImageBitmap(await readContent(uri));
  const side = Math.min(picture.width, picture.height);
  const canvas = document.createElement('canvas');
  canvas.width = edge;
  canvas.height = edge;
  canvas
    .getContext('2d')
    ?.drawImage(
      picture,
      (picture.width - side) / 2,
      (picture.height - side) / 2,
      side,
      side,
      0,
      0,
      edge,
      edge,
    );
  picture.close();
  const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
  if (!jpeg) throw new Error('The picture could not be saved');
  const made = `${cacheFolder}images/${randomUuid()}.jpg`;
  await writeContent(made, jpeg);
  return made;
}
