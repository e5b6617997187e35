import { manipulateAsync, SaveFormat } from 'expo-image-manipulator';

export type SquareJpeg = { edge: number; quality: number };

/** Makes a JPEG of a square picture and gives its address. Fails for what is no picture. */
export async function squareJpeg(uri: string, { edge, quality }: SquareJpeg): Promise<string> {
  const size = { width: edge, height: edge };
  const made = await manipulateAsync(uri, [{ resize: size }], { compress: quality, format: SaveFormat.JPEG });
  return made.uri;
}
