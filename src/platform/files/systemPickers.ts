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
import { datedFolder } from './datedFolders';
import { addressIn } from './fileAddress';
import { safeFileName } from './fileNames';
import { copyFile } from './fileSystem';
import { sizeOnDisk } from './filesOnDisk';
import { PICKED_COPIES } from './pickedCopies';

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

/**
 * Copies of what the user chose: the system may close the way to the files themselves. The picker's own copying would
 * hold up the screen, for minutes when a file has yet to come from the net.
 */
async function pickCopies(
  choice: { multiple: boolean; type?: string[] },
  largest = Number.POSITIVE_INFINITY,
): Promise<PickedDocument[]> {
  const { assets } = await getDocumentAsync({ ...choice, copyToCacheDirectory: false });
  const copies = (assets ?? []).map(async ({ uri, name, mimeType, size }) => {
    if (size && size > largest) return { uri, name, mimeType: mimeType ?? null, size };
    const copy = addressIn(datedFolder(PICKED_COPIES), safeFileName(name));
    await copyFile(uri, copy);
    return { uri: copy, name, mimeType: mimeType ?? null, size: size ?? (await sizeOnDisk(copy)) ?? null };
  });
  return Promise.all(copies);
}

/** Those above `largest` bytes are only named: nobody takes them, and copies could fill the device. */
export const pickAnyFiles = (largest: number) => pickCopies({ multiple: true }, largest);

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
