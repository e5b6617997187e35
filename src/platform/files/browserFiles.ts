/*
 * Keeps files and folders as entries of one IndexedDB store, with decoded paths as keys. Writes
 * run through `inFilesTransaction`, so that the checks of existing entries and the `put` that
 * relies on them share a transaction. Code inside it may await only requests to the store, because
 * IndexedDB commits a transaction once it has no requests left.
 */
import { inDatabase, resultOf } from '../storage/browserDatabase';

/** Stored in IndexedDB under the file's path. `content` is null for a folder. */
type Entry = { content: Blob | null; modifiedAt: number };

const isEntry = (value: unknown): value is Entry =>
  typeof value === 'object' && value !== null && 'content' in value && 'modifiedAt' in value;

export function pathOf(uri: string): string {
  const [, path] = /^file:\/*(\/[^?#]*)/.exec(uri) ?? [];
  if (path === undefined) throw new Error(`Not a file of the app: ${uri}`);
  return decodeURIComponent(path).replace(/\/$/, '');
}

/** All keys that start with the path and "/". The character "0" follows "/" in Unicode. */
export const keysInside = (path: string) => IDBKeyRange.bound(`${path}/`, `${path}0`, false, true);

export async function entryAt(store: IDBObjectStore, path: string): Promise<Entry | null> {
  const value: unknown = await resultOf(store.get(path));
  return isEntry(value) ? value : null;
}

async function fileAt(store: IDBObjectStore, uri: string): Promise<Blob> {
  const content = (await entryAt(store, pathOf(uri)))?.content;
  // An empty file still has a Blob, so this rejects only missing entries and folders.
  if (!content) throw new Error(`No such file: ${uri}`);
  return content;
}

export async function makeFoldersAt(store: IDBObjectStore, path: string) {
  // Walks upwards: "/a/b" is followed by "/a", then "" ends the loop. Existing folders keep their
  // date.
  for (let folder = path; folder; folder = folder.slice(0, folder.lastIndexOf('/'))) {
    const entry = await entryAt(store, folder);
    if (entry?.content) throw new Error(`A file is in the way: ${folder}`);
    if (!entry) store.put({ content: null, modifiedAt: Date.now() } satisfies Entry, folder);
  }
}

export const inFilesTransaction = (work: (store: IDBObjectStore) => Promise<void>) =>
  inDatabase('files', 'readwrite', work);

export const writeContent = (uri: string, content: Blob): Promise<void> =>
  inFilesTransaction(async (store) => {
    const path = pathOf(uri);
    await makeFoldersAt(store, path.slice(0, path.lastIndexOf('/')));
    // Only a folder has null here. A missing entry gives undefined and may be created, and a file
    // may be replaced.
    if ((await entryAt(store, path))?.content === null) throw new Error(`A folder is in the way: ${path}`);
    store.put({ content, modifiedAt: Date.now() } satisfies Entry, path);
  });

export const appendContent = (uri: string, added: Blob): Promise<void> =>
  inFilesTransaction(async (store) => {
    const before = await fileAt(store, uri);
    // A new Blob has no type unless told, so the earlier one is passed on.
    const content = new Blob([before, added], { type: before.type });
    store.put({ content, modifiedAt: Date.now() } satisfies Entry, pathOf(uri));
  });

export async function readContent(uri: string): Promise<Blob> {
  if (!uri.startsWith('file:')) return (await fetch(uri)).blob();
  return inDatabase('files', 'readonly', (store) => fileAt(store, uri));
}
