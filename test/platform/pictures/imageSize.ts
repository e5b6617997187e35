import type * as Device from '@/platform/pictures/imageSize';

/** Sizes of loadable pictures, by address. With a promise, the caller waits. */
export const pictures = new Map<string, Device.ImageSize | Promise<Device.ImageSize>>();

export const imageSize: typeof Device.imageSize = async (address) => {
  const size = pictures.get(address);
  if (!size) throw new Error('No such picture');
  return size;
};
