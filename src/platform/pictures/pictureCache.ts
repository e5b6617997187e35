import { Image } from 'expo-image';

/** Images stay cached on disk, whoever is signed in. */
export async function clearPictureCache(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
}

/** The cached file of an image that was shown; null if there is none. */
export async function shownPictureFile(address: string): Promise<string | null> {
  const file = await Image.getCachePathAsync(address).catch(() => null);
  return file && `file://${file}`;
}
