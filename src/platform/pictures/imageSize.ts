import { Image } from 'react-native';

export type ImageSize = { width: number; height: number };

/** Loads a picture and measures it. Fails when there is none. */
export const imageSize = (address: string): Promise<ImageSize> =>
  // The browser's version knows only callbacks.
  new Promise((resolve, reject) => {
    Image.getSize(address, (width, height) => resolve({ width, height }), reject);
  });
