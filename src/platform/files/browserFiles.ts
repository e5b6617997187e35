import { answerOf, inDatabase } from '../storage/browserDatabase';
import { storesBlobs } from '../storage/storedBlobs';
import { PASSING_FILES } from './passingFiles';

/**
 * Stored under the path without a final "/". Folders have no content. What was added to a file later stands inside
 * it, as if it were a folder, under the place where it begins: the browser would write the whole content again to
 * make one of them.
 */
type Entry = { content: Blob | null; modifiedAt: number };

/** Where the browser refuses Blobs, their bytes are stored. */
type StoredContent = Blob | { data: ArrayBuffer; type: string };
type StoredEntry = { content: StoredContent | null; modifiedAt: number };

const isStoredEntry = (value: unknown): value is StoredEntry =>
  typeof value === 'object' && value !== null && 'content' in value && 'modifiedAt' in value;

function readEntry(value: unknown): Entry | null {
  if (!isStoredEntry(value)) return null;
  const { content, modifiedAt } = value;
  if (!content || !('data' in content)) return { content, modifiedAt };
  return { content: new Blob([content.data], { type: content.type }), modifiedAt };
}

const toStore = async (content: Blob): Promise<StoredContent> =>
  (await storesBlobs()) ? content : { data: await content.arrayBuffer(), type: content.type };

/** Whoever closes a window ends them with it. */
const passing = new Map<string, Entry>();
export const isPassing = (path: string) => path.startsWith(`/cache/${PASSING_FILES}`);

/** Keys are sorted as texts. */
const PLACE_DIGITS = 15;

/** The device reads addresses in the same way: percent-encoded, up to a "?" or "#". */
export function pathOf(uri: string): string {
  const [, path] = /^file:\/*(\/[^?#]*)/.exec(uri) ?? [];
  if (path === undefined) throw new Error(`Not a file of the app: ${uri}`);
  return decodeURIComponent(path).replace(/\/$/, '');
}

export const insideOf = (path: string) => IDBKeyRange.bound(`${path}/`, `${path}0`, false, true);

export async function entryAt(store: IDBObjectStore, path: string): Promise<Entry | null> {
  return passing.get(path) ?? readEntry(await answerOf(store.get(path)));
}

export async function entriesInside(store: IDBObjectStore, path: string): Promise<Entry[]> {
  const values: unknown[] = await answerOf(store.getAll(insideOf(path)));
  return values.flatMap((value) => readEntry(value) ?? []);
}

export async function putFolders(store: IDBObjectStore, path: string) {
  for (let folder = path; folder; folder = folder.slice(0, folder.lastIndexOf('/'))) {
    const entry = await entryAt(store, folder);
    if (entry?.content) throw new Error(`A file is in the way: ${folder}`);
    if (!entry) store.put({ content: null, modifiedAt: Date.now() } satisfies Entry, folder);
  }
}

export function deleteAt(store: IDBObjectStore, path: string) {
  store.delete(path);
  store.delete(insideOf(path));
  for (const one of [...passing.keys()]) if (`${one}/`.startsWith(`${path}/`)) passing.delete(one);
}

async function putFile(store: IDBObjectStore, path: string, content: StoredContent) {
  await putFolders(store, path.slice(0, path.lastIndexOf('/')));
  if ((await entryAt(store, path))?.content === null) throw new Error(`A folder is in the way: ${path}`);
  store.delete(insideOf(path));
  store.put({ content, modifiedAt: Date.now() } satisfies StoredEntry, path);
}

export const changeFiles = (work: (store: IDBObjectStore) => Promise<void>) =>
  inDatabase('files', 'readwrite', work);

export async function writeContent(uri: string, content: Blob) {
  const path = pathOf(uri);
  if (isPassing(path)) return void passing.set(path, { content, modifiedAt: Date.now() });
  const stored = await toStore(content);
  await changeFiles((store) => putFile(store, path, stored));
}

/** How long a file is, and since when. Reads one part of it: with many of them each takes its time. */
export async function endOf(store: IDBObjectStore, path: string, first: Entry) {
  const last = (await answerOf(store.getAllKeys(insideOf(path)))).at(-1);
  const part = last === undefined ? null : await entryAt(store, String(last));
  const { content, modifiedAt } = part ?? first;
  const start = part ? Number(String(last).slice(path.length + 1)) : 0;
  return { size: start + (content?.size ?? 0), modifiedAt };
}

export async function appendContent(uri: string, added: Blob) {
  const content = await toStore(added);
  await changeFiles(async (store) => {
    const path = pathOf(uri);
    const first = await entryAt(store, path);
    if (!first?.content) throw new Error(`No such file: ${uri}`);
    const { size } = await endOf(store, path, first);
    const place = String(size).padStart(PLACE_DIGITS, '0');
    store.put({ content, modifiedAt: Date.now() } satisfies StoredEntry, `${path}/${place}`);
  });
}

export async function readContent(uri: string): Promise<Blob> {
  if (!uri.startsWith('file:')) return (await fetch(uri)).blob();
  const path = pathOf(uri);
  return inDatabase('files', 'readonly', async (store) => {
    const content = (await entryAt(store, path))?.content;
    if (!content) throw new Error(`No such file: ${uri}`);
    const added = (await entriesInside(store, path)).flatMap((part) => part.content ?? []);
    return added.length ? new Blob([content, ...added], { type: content.type }) : content;
  });
}
