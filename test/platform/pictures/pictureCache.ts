import type * as Device from '@/platform/pictures/pictureCache';

export const keptPictures = new Set<string>();

export const clearPictureCache: typeof Device.clearPictureCache = async () => keptPictures.clear();
export const cachedPictureUri: typeof Device.cachedPictureUri = async () => null;
