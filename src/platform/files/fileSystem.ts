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

// Addresses are file:// texts whose names are percent-encoded (`addressIn`); folders end with "/".

/** Kept until the app removes it. */
export const documentFolder = documentDirectory ?? '';
/** The system may clear it when storage runs low. */
export const cacheFolder = cacheDirectory ?? '';

export type FileInfo =
  | { exists: false }
  | {
      exists: true;
      folder: boolean;
      size: number;
      /** In milliseconds. */
      modifiedAt: number;
    };

export async function fileInfo(uri: string): Promise<FileInfo> {
  const info = await getInfoAsync(uri);
  if (!info.exists) return { exists: false };
  const { isDirectory, size, modificationTime } = info;
  // Files of other apps have no date.
  return { exists: true, folder: isDirectory, size, modifiedAt: (modificationTime || 0) * 1000 };
}

export const readText = (uri: string): Promise<string> => readAsStringAsync(uri);
export const readBase64 = (uri: string): Promise<string> =>
  readAsStringAsync(uri, { encoding: EncodingType.Base64 });

/** The first bytes of a file, or all when it has fewer. */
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
  return info.exists && info.folder ? readDirectoryAsync(uri) : [];
}

export const removeFile = (uri: string): Promise<void> => deleteAsync(uri, { idempotent: true });

/** Replaces a file at the target in one step: at every moment the old one or the new one is there. */
export async function moveFile(from: string, to: string): Promise<void> {
  await makeFolder(folderOf(to));
  const target = await fileInfo(to);
  if (target.exists && target.folder) await removeFile(to);
  await moveAsync({ from, to });
}

/** Also takes what other apps hand over (content://). */
export async function copyFile(from: string, to: string): Promise<void> {
  await makeFolder(folderOf(to));
  const copy = new File(to);
  const isCopied = await new File(from).copy(copy, { overwrite: true }).then(
    () => copy.size > 0,
    () => false,
  );
  // Some apps only stream their files: of these nothing has come. This way takes them, but every call to the server
  // waits until it is done.
  if (!isCopied) await copyAsync({ from, to });
}

/** What an image can show. */
export const displayUri = async (uri: string): Promise<string> => uri;
