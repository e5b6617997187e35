import { getDocumentAsync } from 'expo-document-picker';
import {
  getCameraPermissionsAsync,
  getMediaLibraryPermissionsAsync,
  getPendingResultAsync,
  type ImagePickerAsset,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker';

export type PickedDocument = {
  uri: string;
  name: string | null;
  mimeType: string | null;
  /** In bytes; null when the system doesn't tell. */
  size: number | null;
};

export type PickedMedia = PickedDocument & {
  isVideo: boolean;
  /** Of a video. */
  durationMs: number | null;
  /** The item of the photo library that it is. */
  libraryId: string | null;
};

export type PickerSource = 'camera' | 'library';
export type PickerAccess = {
  granted: boolean;
  /** False: only the system's settings can change it. */
  canAsk: boolean;
};

const ACCESS = {
  camera: { read: getCameraPermissionsAsync, ask: requestCameraPermissionsAsync },
  library: { read: getMediaLibraryPermissionsAsync, ask: requestMediaLibraryPermissionsAsync },
} as const;

export async function readAccess(source: PickerSource): Promise<PickerAccess> {
  const { granted, canAskAgain } = await ACCESS[source].read();
  return { granted, canAsk: canAskAgain };
}

export const askForAccess = async (source: PickerSource): Promise<boolean> =>
  (await ACCESS[source].ask()).granted;

const toMedia = (asset: ImagePickerAsset): PickedMedia => ({
  uri: asset.uri,
  name: asset.fileName ?? null,
  mimeType: asset.mimeType ?? null,
  size: asset.fileSize ?? null,
  isVideo: asset.type === 'video',
  durationMs: asset.duration || null,
  libraryId: asset.assetId || null,
});

export type MediaChoice = {
  kinds: readonly ('images' | 'videos')[];
  /** 1 opens the picker for a single choice. */
  limit: number;
  /** From 0 to 1; 1 leaves the files as they are. */
  quality: number;
  /** The user cuts a square out of the picture, where the device offers that. */
  square?: boolean;
  longestVideoSec?: number;
};

/** Nothing when the user thinks better of it. */
export async function pickMedia({
  kinds,
  limit,
  quality,
  square = false,
  longestVideoSec,
}: MediaChoice): Promise<PickedMedia[]> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: [...kinds],
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
    quality,
    preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Current,
    ...(square && { allowsEditing: true, aspect: [1, 1] }),
    ...(longestVideoSec && { videoMaxDuration: longestVideoSec }),
  });
  return (assets ?? []).map(toMedia);
}

export async function takePhoto({ quality }: { quality: number }): Promise<PickedMedia | null> {
  const { assets } = await launchCameraAsync({ mediaTypes: ['images'], quality });
  return assets?.[0] ? toMedia(assets[0]) : null;
}

/** Copies of what the user chose: the system may close the way to the files themselves. */
async function pickCopies(choice: { multiple: boolean; type?: string[] }): Promise<PickedDocument[]> {
  const { assets } = await getDocumentAsync({ ...choice, copyToCacheDirectory: true });
  return (assets ?? []).map(({ uri, name, mimeType, size }) => ({
    uri,
    name,
    mimeType: mimeType ?? null,
    size: size ?? null,
  }));
}

export const pickAnyFiles = () => pickCopies({ multiple: true });

/** One file of whatever kind. */
export async function pickAnyFile(): Promise<PickedDocument | null> {
  const [file] = await pickCopies({ multiple: false });
  return file ?? null;
}

/** One file that can be heard. */
export async function pickSound({ inVideos }: { inVideos: boolean }): Promise<PickedDocument | null> {
  const [file] = await pickCopies({ multiple: false, type: inVideos ? ['audio/*', 'video/*'] : ['audio/*'] });
  return file ?? null;
}

/** What was chosen while the system had ended the app behind the picker. Given once. */
export async function interruptedPick(): Promise<PickedMedia[]> {
  const result = await getPendingResultAsync();
  return result && 'assets' in result ? (result.assets ?? []).map(toMedia) : [];
}
