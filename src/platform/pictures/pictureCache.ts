import { Image } from 'expo-image';

/** Needed at sign-out: the image library caches pictures on disk for all accounts. */
export async function clearPictureCache(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
}

export async function shownPictureFile(address: string): Promise<string | null> {
  const file = await Image.getCachePathAsync(address).catch(() => null);
  return file && `file://${file}`;
}
