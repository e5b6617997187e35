import { Image } from 'react-native';

export type ImageSize = { width: number; height: number };

export const imageSize = (address: string): Promise<ImageSize> =>
  // react-native-web's `getSize` supports only callbacks.
  new Promise((resolve, reject) => {
    Image.getSize(address, (width, height) => resolve({ width, height }), reject);
  });
