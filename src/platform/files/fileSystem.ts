import { File } from 'expo-file-system';
import {
  cacheDirectory,
  copyAsync,
  deleteAsync,
  documentDirectory,
  EncodingType,
  getInfoAsync,
  makeDirectoryAsync,
  moveAsync,
  readAsStringAsync,
  readDirectoryAsync,
  writeAsStringAsync,
} from 'expo-file-system/legacy';
import { fromBase64 } from '@/lib/base64';
import { folderOf } from './fileAddress';

// All URIs here are file:// URIs with percent-encoded names. URIs of folders end with "/".

export const documentFolder = documentDirectory ?? '';
export const cacheFolder = cacheDirectory ?? '';

export type FileInfo =
  | { exists: false }
  | {
      exists: true;
      isFolder: boolean;
      size: number;
      modifiedAt: number;
    };

export async function fileInfo(uri: string): Promise<FileInfo> {
  const info = await getInfoAsync(uri);
  if (!info.exists) return { exists: false };
  const { isDirectory, size, modificationTime } = info;
  return { exists: true, isFolder: isDirectory, size, modifiedAt: (modificationTime || 0) * 1000 };
}

export const readText = (uri: string): Promise<string> => readAsStringAsync(uri);
export const readBase64 = (uri: string): Promise<string> =>
  readAsStringAsync(uri, { encoding: EncodingType.Base64 });

export const readStart = async (uri: string, length: number): Promise<Uint8Array> =>
  fromBase64(await readAsStringAsync(uri, { encoding: EncodingType.Base64, position: 0, length }));

export async function writeText(uri: string, text: string): Promise<void> {
  await makeFolder(folderOf(uri));
  await writeAsStringAsync(uri, text);
}

export async function writeBase64(uri: string, data: string): Promise<void> {
  await makeFolder(folderOf(uri));
  await writeAsStringAsync(uri, data, { encoding: EncodingType.Base64 });
}

export const makeFolder = (uri: string): Promise<void> => makeDirectoryAsync(uri, { intermediates: true });

export async function listFolder(uri: string): Promise<string[]> {
  const info = await fileInfo(uri);
  return info.exists && info.isFolder ? readDirectoryAsync(uri) : [];
}

export const removeFile = (uri: string): Promise<void> => deleteAsync(uri, { idempotent: true });

/** Replaces an existing file in one step, so that a crash leaves either the old file or the new one. */
export async function moveFile(from: string, to: string): Promise<void> {
  await makeFolder(folderOf(to));
  const target = await fileInfo(to);
  if (target.exists && target.isFolder) await removeFile(to);
  await moveAsync({ from, to });
}

/** `from` may be a content:// URI of another app. */
export async function copyFile(from: string, to: string): Promise<void> {
  await makeFolder(folderOf(to));
  const copy = new File(to);
  const isCopied = await new File(from).copy(copy, { overwrite: true }).then(
    () => copy.size > 0,
    () => false,
  );
  // Some apps offer only a stream, from which `copy` writes an empty file. `copyAsync` can read streams, but
  // blocks all requests to the server until it is done.
  if (!isCopied) await copyAsync({ from, to });
}

/** A URI that image views can show. Browsers need another one for file:// URIs. */
export const displayUri = async (uri: string): Promise<string> => uri;
