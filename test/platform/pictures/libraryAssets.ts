import type * as Device from '@/platform/pictures/libraryAssets';

export type { LibraryAsset } from '@/platform/pictures/libraryAssets';

/** Items that are stored only in a cloud. */
export const inCloud = new Set<string>();

export const assetAddress: typeof Device.assetAddress = async (id) => `content://media/${id}`;
export const isOnlyInCloud: typeof Device.isOnlyInCloud = async (id) => inCloud.has(id);
