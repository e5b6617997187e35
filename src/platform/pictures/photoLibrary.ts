import {
  getAssetsAsync,
  getPermissionsAsync,
  type PermissionResponse,
  requestPermissionsAsync,
} from 'expo-media-library/legacy';
import { Platform } from 'react-native';
import { duringSystemDialog } from '../system/appLeft';
import { IS_PLAY_BUILD } from '../system/buildChannel';

export type LibraryKind = 'photo' | 'video';

export type LibraryItem = {
  id: string;
  kind: LibraryKind;
  name: string;
  uri: string;
  durationSec: number;
};

export type LibraryPage = { items: readonly LibraryItem[]; cursor: string; hasNext: boolean };

/**
 * `granted` is also true if the user allowed only some photos. `canAsk` is false if access can be granted
 * only in the system's settings.
 */
export type LibraryAccess = { granted: boolean; canAsk: boolean };

const accessFrom = ({ granted, canAskAgain, accessPrivileges }: PermissionResponse): LibraryAccess => ({
  granted: granted && accessPrivileges !== 'none',
  canAsk: canAskAgain,
});

/** App store builds have no permission to read the photo library on Android 13 and later. */
export const OFFERS_LIBRARY_ACCESS = !(IS_PLAY_BUILD && Number(Platform.Version) >= 33);

/** The library fails when asked about a permission that the app's manifest lacks. */
const NO_ACCESS: LibraryAccess = { granted: false, canAsk: false };

/** `false` stands for access to read photos, not only to add some. */
export const readLibraryAccess = async (kinds: readonly LibraryKind[]): Promise<LibraryAccess> =>
  OFFERS_LIBRARY_ACCESS ? accessFrom(await getPermissionsAsync(false, [...kinds])) : NO_ACCESS;

export async function askForLibrary(kinds: readonly LibraryKind[]): Promise<LibraryAccess> {
  const access = await readLibraryAccess(kinds);
  // Users who allowed only some photos would have to choose them again.
  if (access.granted || !OFFERS_LIBRARY_ACCESS) return access;
  return accessFrom(await duringSystemDialog(() => requestPermissionsAsync(false, [...kinds])));
}

/** The library returns unencoded paths, which may contain "#" or "%". */
const encodedUri = (uri: string) =>
  uri.startsWith('file://') ? encodeURI(uri).replace(/[?#]/g, encodeURIComponent) : uri;

/**
 * Newest first. Reads no further details of the items, which would need the permission to see where a photo
 * was taken.
 */
export async function readLibraryPage(
  kinds: readonly LibraryKind[],
  count: number,
  after?: string,
): Promise<LibraryPage> {
  const { assets, endCursor, hasNextPage } = await getAssetsAsync({
    first: count,
    after,
    mediaType: [...kinds],
    // Screenshots and received pictures have no creation time on Android and would come last.
    sortBy: 'modificationTime',
  });
  const items = assets.map(({ id, mediaType, filename, uri, duration }) => ({
    id,
    kind: mediaType === 'video' ? ('video' as const) : ('photo' as const),
    name: filename,
    uri: encodedUri(uri),
    durationSec: duration,
  }));
  return { items, cursor: endCursor, hasNext: hasNextPage };
}
