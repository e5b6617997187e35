import type * as Device from '@/platform/files/fileSystem';
import { keptTable, readStep, writeStep } from '../../device';

export type { FileInfo } from '@/platform/files/fileSystem';

export const documentFolder: string = 'file:///data/app/files/';
export const cacheFolder: string = 'file:///data/app/cache/';

/**
 * By path without a final "/". Folders have no content. Files of other apps are stored by their content://
 * address.
 */
type Entry = { content: Buffer | null; modifiedAt: number };
const disk = keptTable<Entry>('files');

/** Decodes a URI as the device does: percent-encoded, up to "?" or "#". */
function pathOf(uri: string): string {
  const [, path] = /^file:\/*(\/[^?#]*)/.exec(uri) ?? [];
  if (path === undefined) throw new Error(`Not a file of the app: ${uri}`);
  return decodeURIComponent(path).replace(/\/$/, '');
}

const keyOf = (uri: string) => (uri.startsWith('file:') ? pathOf(uri) : uri);
const parentOf = (path: string) => path.slice(0, path.lastIndexOf('/'));
const inside = (path: string) => [...disk.entries()].filter(([key]) => key.startsWith(`${path}/`));

function contentAt(uri: string): Buffer {
  const content = disk.get(keyOf(uri))?.content;
  if (!content) throw new Error(`No such file: ${uri}`);
  return content;
}

function putFolders(path: string) {
  for (let folder = path; folder; folder = parentOf(folder)) {
    const entry = disk.get(folder);
    if (entry?.content) throw new Error(`A file is in the way: ${folder}`);
    if (!entry) disk.set(folder, { content: null, modifiedAt: Date.now() });
  }
}

function putFile(path: string, content: Buffer) {
  putFolders(parentOf(path));
  if (disk.get(path)?.content === null) throw new Error(`A folder is in the way: ${path}`);
  disk.set(path, { content, modifiedAt: Date.now() });
}

function removeAt(path: string) {
  for (const [key] of inside(path)) disk.delete(key);
  disk.delete(path);
}

/** An interrupted write leaves the first half of the new content. */
const write = (uri: string, content: () => Buffer) =>
  writeStep(uri, {
    whole: () => putFile(pathOf(uri), content()),
    half: () => putFile(pathOf(uri), content().subarray(0, Math.floor(content().length / 2))),
  });

export const fileInfo: typeof Device.fileInfo = (uri) =>
  readStep(() => {
    const path = keyOf(uri);
    const entry = disk.get(path);
    if (!entry) return { exists: false };
    const files = entry.content ? [entry] : inside(path).map(([, one]) => one);
    const size = files.reduce((sum, one) => sum + (one.content?.length ?? 0), 0);
    return { exists: true, isFolder: entry.content === null, size, modifiedAt: entry.modifiedAt };
  });

export const readText: typeof Device.readText = (uri) => readStep(() => contentAt(uri).toString('utf8'));
export const readBase64: typeof Device.readBase64 = (uri) =>
  readStep(() => contentAt(uri).toString('base64'));
export const readStart: typeof Device.readStart = (uri, length) =>
  readStep(() => new Uint8Array(contentAt(uri).subarray(0, length)));
export const writeText: typeof Device.writeText = (uri, text) => write(uri, () => Buffer.from(text, 'utf8'));
export const writeBase64: typeof Device.writeBase64 = (uri, data) =>
  write(uri, () => Buffer.from(data, 'base64'));

export const makeFolder: typeof Device.makeFolder = (uri) =>
  writeStep(uri, { whole: () => putFolders(pathOf(uri)) });

export const listFolder: typeof Device.listFolder = (uri) =>
  readStep(() => {
    const path = pathOf(uri);
    return inside(path)
      .map(([key]) => key.slice(path.length + 1))
      .filter((name) => !name.includes('/'));
  });

export const removeFile: typeof Device.removeFile = (uri) =>
  writeStep(uri, { whole: () => removeAt(pathOf(uri)) });

export const moveFile: typeof Device.moveFile = (from, to) =>
  writeStep(to, {
    whole: () => {
      const [source, target] = [pathOf(from), pathOf(to)];
      const moved = disk.get(source);
      if (!moved) throw new Error(`No such file: ${from}`);
      if (source === target) return;
      const contents = inside(source);
      removeAt(source);
      removeAt(target);
      putFolders(parentOf(target));
      disk.set(target, moved);
      for (const [key, entry] of contents) disk.set(`${target}${key.slice(source.length)}`, entry);
    },
  });

export const copyFile: typeof Device.copyFile = (from, to) => write(to, () => contentAt(from));

export const displayUri: typeof Device.displayUri = async (uri) => uri;

export function resetFileSystem() {
  disk.clear();
}

/** Stores a file that another app offers under its content:// address. */
export function offerFile(uri: string, content: string | Uint8Array) {
  disk.set(uri, { content: Buffer.from(content), modifiedAt: 0 });
}

export const fileBytes = (uri: string): Uint8Array => contentAt(uri);
export const putFileBytes = (uri: string, bytes: Uint8Array) => write(uri, () => Buffer.from(bytes));

export const filesOnDisk = (): Record<string, string> =>
  Object.fromEntries(
    [...disk].flatMap(([path, { content }]) =>
      content && path.startsWith('/') ? [[path, content.toString('utf8')]] : [],
    ),
  );
