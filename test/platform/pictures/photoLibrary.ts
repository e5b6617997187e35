import type * as Device from '@/platform/pictures/photoLibrary';

export type { LibraryAccess, LibraryItem, LibraryKind, LibraryPage } from '@/platform/pictures/photoLibrary';

/** The device's photos, newest first, and the app's access to them. */
export const photoLibrary = {
  access: { granted: true, canAsk: true } as Device.LibraryAccess,
  agrees: true,
  items: [] as Device.LibraryItem[],
  fails: false,
  pagesRead: 0,
};

export const OFFERS_LIBRARY_ACCESS: typeof Device.OFFERS_LIBRARY_ACCESS = true;
export const readLibraryAccess: typeof Device.readLibraryAccess = async () => photoLibrary.access;
export const askForLibrary: typeof Device.askForLibrary = async () => {
  photoLibrary.access = { granted: photoLibrary.agrees, canAsk: false };
  return photoLibrary.access;
};
export const readLibraryPage: typeof Device.readLibraryPage = async (kinds, count, after) => {
  photoLibrary.pagesRead += 1;
  if (photoLibrary.fails) throw new Error('The library is busy');
  const all = photoLibrary.items.filter(({ kind }) => kinds.includes(kind));
  const from = after ? all.findIndex(({ id }) => id === after) + 1 : 0;
  const items = all.slice(from, from + count);
  return { items, cursor: items.at(-1)?.id ?? '', hasNext: from + count < all.length };
};
