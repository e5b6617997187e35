import { getAssetContentUriAsync, getAssetInfoAsync } from 'expo-media-library/legacy';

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

/** A content:// URI. */
export const assetUri = (id: string): Promise<string> => getAssetContentUriAsync(id);

/** Whether the item must be downloaded before it can be read. */
export async function isOnlyInCloud(id: string): Promise<boolean> {
  const info = await getAssetInfoAsync(id, { shouldDownloadFromNetwork: false });
  return info.isNetworkAsset === true && !info.localUri;
}
