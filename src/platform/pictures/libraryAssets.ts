import { getAssetContentUriAsync, getAssetInfoAsync } from 'expo-media-library/legacy';

/** A photo or video of the device's library. */
export type LibraryAsset = {
  id: string;
  mediaType: 'photo' | 'video';
  filename?: string;
  /** In milliseconds. */
  modificationTime?: number;
  width?: number;
  height?: number;
  mediaSubtypes?: readonly string[];
};

/** Where it can be read from. */
export const assetAddress = (id: string): Promise<string> => getAssetContentUriAsync(id);

/** It would have to be fetched before it can be read. */
export async function isOnlyInCloud(id: string): Promise<boolean> {
  const info = await getAssetInfoAsync(id, { shouldDownloadFromNetwork: false });
  return info.isNetworkAsset === true && !info.localUri;
}
