/*
 * Empties the picture cache of expo-image and looks up files in it.
 */
import { Image } from 'expo-image';

export async function clearPictureCache(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
}

/**
 * Null if the picture isn't cached or the lookup fails.
 */
export async function cachedPictureUri(address: string): Promise<string | null> {
  const file = await Image.getCachePathAsync(address).catch(() => null);
  return file && `file://${file}`;
}
