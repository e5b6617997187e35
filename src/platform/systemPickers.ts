import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';

export type PickedPhoto = {
  uri: string;
  name: string | null;
  mimeType: string | null;
  /** In bytes; null when the system doesn't tell. */
  size: number | null;
};

/** Asks for access to the photo library when it was not given yet. */
export const askForPhotos = async (): Promise<boolean> =>
  (await requestMediaLibraryPermissionsAsync()).granted;

/** Lets the user choose one photo and, on phones, cut a square out of it. Null when they choose none. */
export async function pickSquarePhoto({ quality }: { quality: number }): Promise<PickedPhoto | null> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: 'images',
    allowsEditing: true,
    aspect: [1, 1],
    quality,
  });
  const photo = assets?.[0];
  if (!photo) return null;
  return {
    uri: photo.uri,
    name: photo.fileName ?? null,
    mimeType: photo.mimeType ?? null,
    size: photo.fileSize ?? null,
  };
}
