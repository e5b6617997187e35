export type { LibraryAsset } from './libraryAssets';

/** Browsers give no access to a photo library, so there are no ids. */
export async function assetUri(id: string): Promise<string> {
  throw new Error(`No such photo: ${id}`);
}
export const isOnlyInCloud = async (_id: string): Promise<boolean> => false;
