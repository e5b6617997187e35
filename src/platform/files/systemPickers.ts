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
import { whileAsked } from '../system/appLeft';
import { takeLatePicks } from '../system/opening';
import { datedFolder } from './datedFolders';
import { addressIn, nameOf } from './fileAddress';
import { safeFileName } from './fileNames';
import { copyFile, fileInfo, listFolder } from './fileSystem';
import { sizeOnDisk } from './filesOnDisk';
import { PICKED_COPIES, TAKEN_PHOTOS } from './pickedCopies';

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
  (await whileAsked(ACCESS[source].ask)).granted;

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
  // The library would call it by chance.
  return assets?.[0] ? { ...toMedia(assets[0]), name: null } : null;
}

type Offered = { uri: string; name?: string | null; mimeType?: string | null; size?: number };

/** The system may close the way to the file itself. */
async function copyOf({ uri, name = null, mimeType = null, size }: Offered): Promise<PickedDocument> {
  const copy = addressIn(datedFolder(PICKED_COPIES), safeFileName(name ?? nameOf(uri)));
  await copyFile(uri, copy);
  return { uri: copy, name, mimeType, size: size ?? (await sizeOnDisk(copy)) ?? null };
}

/** The picker's own copying would hold up the screen, for minutes when a file has yet to come from the net. */
async function pickCopies(
  choice: { multiple: boolean; type?: string[] },
  largest = Number.POSITIVE_INFINITY,
): Promise<PickedDocument[]> {
  const { assets } = await getDocumentAsync({ ...choice, copyToCacheDirectory: false });
  const copies = (assets ?? []).map(async (file) => {
    const { uri, name, mimeType = null, size } = file;
    return size && size > largest ? { uri, name, mimeType, size } : copyOf(file);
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

const mediaOf = (file: PickedDocument): PickedMedia => ({
  ...file,
  isVideo: file.mimeType?.startsWith('video/') ?? false,
  durationMs: null,
  libraryId: null,
});

/** The camera app has written it, but nobody was there to be told. */
async function photoTakenSince(time: number): Promise<PickedMedia[]> {
  for (const uri of (await listFolder(TAKEN_PHOTOS)).map((name) => addressIn(TAKEN_PHOTOS, name))) {
    const info = await fileInfo(uri);
    // Without a photo, its file stays empty.
    if (info.exists && info.size > 0 && info.modifiedAt >= time)
      return [mediaOf({ uri, name: null, mimeType: null, size: info.size })];
  }
  return [];
}

/**
 * What was chosen while the system had ended the app, or just its window, behind a picker that was opened at that
 * time. Given once.
 */
export async function interruptedPick(openedAt: number): Promise<PickedMedia[]> {
  const result = await getPendingResultAsync();
  if (result && 'assets' in result) return (result.assets ?? []).map(toMedia);
  const late = await Promise.all((await takeLatePicks()).map(copyOf));
  return late.length ? late.map(mediaOf) : photoTakenSince(openedAt);
}
