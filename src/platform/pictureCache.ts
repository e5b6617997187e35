import { Image } from 'expo-image';

/** The system keeps every picture that was shown, on disk too, whoever was signed in. */
export async function clearPictureCache(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
}
