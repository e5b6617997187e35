import {
  getAssetsAsync,
  getPermissionsAsync,
  type PermissionResponse,
  requestPermissionsAsync,
} from 'expo-media-library/legacy';
import { Platform } from 'react-native';
import { whileAsked } from '../system/appLeft';
import { IS_PLAY_BUILD } from '../system/buildChannel';

export type LibraryKind = 'photo' | 'video';

/** A photo or video of the device's library. */
export type LibraryItem = {
  id: string;
  kind: LibraryKind;
  name: string;
  uri: string;
  /** Of a video; else 0. */
  durationSec: number;
};

export type LibraryPage = { items: readonly LibraryItem[]; cursor: string; hasNext: boolean };

/** Photos that the user allowed one by one count as access. `canAsk` false: only the system's settings can change it. */
export type LibraryAccess = { granted: boolean; canAsk: boolean };

const accessFrom = ({ granted, canAskAgain, accessPrivileges }: PermissionResponse): LibraryAccess => ({
  granted: granted && accessPrivileges !== 'none',
  canAsk: canAskAgain,
});

/** Newer Androids let apps from a store ask for the library only on the way to a picker. */
export const OFFERS_LIBRARY_ACCESS = !(IS_PLAY_BUILD && Number(Platform.Version) >= 33);

export const readLibraryAccess = async (kinds: readonly LibraryKind[]): Promise<LibraryAccess> =>
  accessFrom(await getPermissionsAsync(false, [...kinds]));

export const askForLibrary = async (kinds: readonly LibraryKind[]): Promise<LibraryAccess> =>
  accessFrom(await whileAsked(() => requestPermissionsAsync(false, [...kinds])));

/** The library gives paths as they are: a "#" or "%" in the name would end or change an address. */
const addressOf = (uri: string) =>
  uri.startsWith('file://') ? encodeURI(uri).replace(/[?#]/g, encodeURIComponent) : uri;

/**
 * The newest first. An item is its own file: asking for more about it fails on phones that keep places secret, since
 * the library then wants to read where a photo was taken.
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
    // Not when they were taken: phones don't know that of screenshots and received pictures, and would name them last.
    sortBy: 'modificationTime',
  });
  const items = assets.map(({ id, mediaType, filename, uri, duration }) => ({
    id,
    kind: mediaType === 'video' ? ('video' as const) : ('photo' as const),
    name: filename,
    uri: addressOf(uri),
    durationSec: duration,
  }));
  return { items, cursor: endCursor, hasNext: hasNextPage };
}
