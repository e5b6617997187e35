import { Image } from 'expo-image';

/** The system keeps every picture that was shown, on disk too, whoever was signed in. */
export async function clearPictureCache(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
}

/** The file in which the system keeps a picture that was shown; null where it has none. */
export async function shownPictureFile(address: string): Promise<string | null> {
  const file = await Image.getCachePathAsync(address).catch(() => null);
  return file && `file://${file}`;
}
