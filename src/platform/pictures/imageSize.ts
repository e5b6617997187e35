/*
 * Turns the callbacks of React Native's `Image.getSize` into a promise, which rejects when the
 * size can't be read.
 */
import { Image } from 'react-native';

export type ImageSize = { width: number; height: number };

export const imageSize = (address: string): Promise<ImageSize> =>
  new Promise((resolve, reject) => {
    Image.getSize(address, (width, height) => resolve({ width, height }), reject);
  });
