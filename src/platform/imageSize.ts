import { Image } from 'react-native';

export type ImageSize = { width: number; height: number };

/** Loads a picture and measures it. Fails when there is none. */
export const imageSize = (address: string): Promise<ImageSize> => Image.getSize(address);
