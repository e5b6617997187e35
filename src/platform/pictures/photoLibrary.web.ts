import type { LibraryAccess, LibraryPage } from './photoLibrary';

export type { LibraryAccess, LibraryItem, LibraryKind, LibraryPage } from './photoLibrary';

/** Browsers let the user choose files in a dialog, but not read the library. */
export const OFFERS_LIBRARY_ACCESS = false;
export const readLibraryAccess = async (): Promise<LibraryAccess> => ({ granted: false, canAsk: false });
export const askForLibrary = readLibraryAccess;
export const readLibraryPage = async (): Promise<LibraryPage> => ({ items: [], cursor: '', hasNext: false });
