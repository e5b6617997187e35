export type { LibraryAsset } from './libraryAssets';

/** Browsers show nobody a photo library: there is no item that could be asked for. */
export async function assetAddress(id: string): Promise<string> {
  throw new Error(`No such photo: ${id}`);
}
export const isOnlyInCloud = async (_id: string): Promise<boolean> => false;
