import type * as Device from '@/platform/pictures/libraryAssets';

export type { LibraryAsset } from '@/platform/pictures/libraryAssets';

/** Items that are stored only in a cloud. */
export const inCloud = new Set<string>();

export const assetUri: typeof Device.assetUri = async (id) => `content://media/${id}`;
export const isOnlyInCloud: typeof Device.isOnlyInCloud = async (id) => inCloud.has(id);
