/*
 * Offers file system functions in the browser, on top of the entries in `browserFiles`. Folders
 * don't hold lists of their contents: what is inside is found by the range of keys below the path,
 * so listing, measuring, moving and deleting work on that range. `displayUri` keeps the object
 * URLs it creates in `objectUrls`, and they stay valid until the file's date changes or
 * `removeFile` revokes them.
 */
import { fromBase64, toBase64 } from '@/lib/base64';
import { inDatabase, resultOf } from '../storage/browserDatabase';
import {
  entryAt,
  inFilesTransaction,
  keysInside,
  makeFoldersAt,
  pathOf,
  readContent,
  writeContent,
} from './browserFiles';
import type { FileInfo } from './fileSystem';

export const documentFolder: string = 'file:///documents/';
export const cacheFolder: string = 'file:///cache/';

export async function fileInfo(uri: string): Promise<FileInfo> {
  if (!uri.startsWith('file:')) {
    // Other addresses are loaded in full to learn their size, and one that can't be loaded counts
    // as missing. Their date is unknown, hence 0.
    const content = await readContent(uri).catch(() => null);
    return content ? { exists: true, isFolder: false, size: content.size, modifiedAt: 0 } : { exists: false };
  }
  const path = pathOf(uri);
  return inDatabase('files', 'readonly', async (store) => {
    const entry = await entryAt(store, path);
    if (!entry) return { exists: false };
    if (entry.content)
      return { exists: true, isFolder: false, size: entry.content.size, modifiedAt: entry.modifiedAt };
    // Adds up files at every depth; folders inside have no content and count as 0.
    let size = 0;
    for (const key of await resultOf(store.getAllKeys(keysInside(path))))
      size += (await entryAt(store, String(key)))?.content?.size ?? 0;
    return { exists: true, isFolder: true, size, modifiedAt: entry.modifiedAt };
  });
}

export const readText = async (uri: string): Promise<string> => (await readContent(uri)).text();
export const readBase64 = async (uri: string): Promise<string> =>
  toBase64(new Uint8Array(await (await readContent(uri)).arrayBuffer()));

/**
 * A file shorter than `length` gives fewer bytes, without an error.
 */
export const readStart = async (uri: string, length: number): Promise<Uint8Array> =>
  new Uint8Array(await (await readContent(uri)).slice(0, length).arrayBuffer());

export const writeText = (uri: string, text: string): Promise<void> => writeContent(uri, new Blob([text]));
export const writeBase64 = async (uri: string, data: string): Promise<void> =>
  writeContent(uri, new Blob([fromBase64(data)]));

/**
 * The range leaves out the path itself, so that needs its own deletion. Deleting "/a/b" spares
 * "/a/bc", and missing keys are no error.
 */
function deleteAt(store: IDBObjectStore, path: string) {
  store.delete(path);
  store.delete(keysInside(path));
}

export const makeFolder = (uri: string): Promise<void> =>
  inFilesTransaction((store) => makeFoldersAt(store, pathOf(uri)));

export async function listFolder(uri: string): Promise<string[]> {
  const path = pathOf(uri);
  const keys = await inDatabase('files', 'readonly', (store) => resultOf(store.getAllKeys(keysInside(path))));
  // For "/a", the keys "/a/b" and "/a/b/c" become "b" and "b/c", of which only the direct child
  // "b" stays. A missing folder gives an empty list.
  return keys.map((key) => String(key).slice(path.length + 1)).filter((name) => !name.includes('/'));
}

export async function removeFile(uri: string): Promise<void> {
  const path = pathOf(uri);
  await inFilesTransaction(async (store) => deleteAt(store, path));
  // The added slashes make "/a/b" match itself and "/a/b/c", but not "/a/bc".
  for (const one of [...objectUrls.keys()])
    if (`${pathOf(one)}/`.startsWith(`${path}/`)) revokeObjectUrl(one);
}

export const moveFile = (from: string, to: string): Promise<void> =>
  inFilesTransaction(async (store) => {
    const [source, target] = [pathOf(from), pathOf(to)];
    const sourceEntry = await entryAt(store, source);
    // Comes before any deletion, so a missing source leaves the target as it was.
    if (!sourceEntry) throw new Error(`No such file: ${from}`);
    if (source === target) return;
    // The contents must be collected before the deletions below, which remove them from the store.
    const children: [IDBValidKey, unknown][] = [];
    for (const key of await resultOf(store.getAllKeys(keysInside(source)))) {
      children.push([key, await resultOf(store.get(key))]);
    }
    // Clearing the target as well keeps files of a replaced folder from mixing with the moved
    // ones.
    for (const path of [source, target]) deleteAt(store, path);
    await makeFoldersAt(store, target.slice(0, target.lastIndexOf('/')));
    store.put(sourceEntry, target);
    // Only the leading path changes: moving "/a" to "/b" turns "/a/x/y" into "/b/x/y".
    for (const [key, entry] of children) store.put(entry, `${target}${String(key).slice(source.length)}`);
  });

export const copyFile = async (from: string, to: string): Promise<void> =>
  writeContent(to, await readContent(from));

/** Object URLs that views may be showing, by the file's URI. */
const objectUrls = new Map<string, { modifiedAt: number; address: string }>();

/**
 * An object URL keeps its Blob alive until it is revoked, so dropping the map entry alone would
 * hold on to the memory.
 */
function revokeObjectUrl(uri: string) {
  const cached = objectUrls.get(uri);
  if (cached) URL.revokeObjectURL(cached.address);
  objectUrls.delete(uri);
}

/**
 * HTML gets no type: opened in a new tab, a typed page would run with the app's origin. SVG pictures need their
 * type, so they become data: URLs, which have no origin.
 */
async function displayAddressOf(content: Blob): Promise<string> {
  if (content.type.startsWith('image/svg'))
    return `data:image/svg+xml,${encodeURIComponent(await content.text())}`;
  // `slice()` without arguments returns the same content with an empty type.
  return URL.createObjectURL(/html|xml/.test(content.type) ? content.slice() : content);
}

export async function displayUri(uri: string): Promise<string> {
  if (!uri.startsWith('file:')) return uri;
  const info = await fileInfo(uri);
  const cached = objectUrls.get(uri);
  // Writing a file renews its date, so an equal date means that the address still shows the
  // current content.
  if (info.exists && cached?.modifiedAt === info.modifiedAt) return cached.address;
  revokeObjectUrl(uri);
  // Rejects for folders and missing files, so neither gets an entry in `objectUrls`.
  const content = await readContent(uri);
  const address = await displayAddressOf(content);
  if (info.exists) objectUrls.set(uri, { modifiedAt: info.modifiedAt, address });
  return address;
}
