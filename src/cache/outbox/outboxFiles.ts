import { addressIn } from '@/platform/files/fileAddress';
import { safeFileName } from '@/platform/files/fileNames';
import {
  cacheFolder,
  copyFile,
  documentFolder,
  fileInfo,
  listFolder,
  makeFolder,
  removeFile,
} from '@/platform/files/fileSystem';

/**
 * Copies of files in unsent messages, because Android may withdraw the access to picked files before they are
 * sent.
 */
const OUTBOX_FOLDER = `${documentFolder}duriv-outbox/`;

/**
 * Files are copied before their message is stored, so a recent copy may belong to a message that is being
 * written.
 */
const RECENT_MS = 86_400_000;

/** In characters. File names are limited to 255 bytes, and a character can take 4. */
const MAX_NAME_LENGTH = 50;

type LocalFile = { readonly uri: string; readonly name: string };

const folderOfRow = (rowId: string) => `${addressIn(OUTBOX_FOLDER, rowId)}/`;

const copyName = (name: string) => [...safeFileName(name)].slice(-MAX_NAME_LENGTH).join('');

/**
 * Copies the files for which `needsCopy` returns true. Each copy gets its own name, because two photos can have
 * the same one. If a copy fails, the file keeps its old URI.
 */
async function copyEach<F extends LocalFile>(
  files: readonly F[],
  folder: string,
  prefix: string,
  needsCopy: (file: F) => boolean,
): Promise<readonly F[]> {
  const usedNames = new Set(await listFolder(folder).catch(() => []));
  const targets = files.map((file, index) => {
    const nameWith = (number: number) => `${prefix}${number}-${copyName(file.name)}`;
    let number = index;
    while (usedNames.has(nameWith(number))) number += 1;
    usedNames.add(nameWith(number));
    return addressIn(folder, nameWith(number));
  });
  return Promise.all(
    files.map(async (file, index) => {
      const uri = targets[index];
      if (!uri || !needsCopy(file)) return file;
      return copyFile(file.uri, uri).then(
        () => ({ ...file, uri }),
        () => file,
      );
    }),
  );
}

export async function persistOutboxFiles<F extends LocalFile>(
  rowId: string,
  files: readonly F[],
): Promise<readonly F[]> {
  if (!files.length) return files;
  const folder = folderOfRow(rowId);
  try {
    await makeFolder(folder);
  } catch {
    return files;
  }
  return copyEach(
    files,
    folder,
    '',
    ({ uri }) => /^(file|content|blob):/.test(uri) && !uri.startsWith(folder),
  );
}

/** Copies the files of a message back for the composer, because the message's folder will be deleted. */
export async function takeOutboxFiles<F extends LocalFile>(
  rowId: string,
  files: readonly F[],
): Promise<readonly F[]> {
  if (!files.length) return files;
  const folder = folderOfRow(rowId);
  return copyEach(files, cacheFolder, `duriv-returned-${rowId}-`, ({ uri }) => uri.startsWith(folder));
}

export const releaseRowFiles = (rowId: string) => removeFile(folderOfRow(rowId)).catch(() => {});

/**
 * Deletes files whose message no longer exists, because the app ended before it could delete them. Never
 * fails.
 */
export async function sweepRowFiles(
  readStoredRowsJson: () => Promise<string>,
  { keepsRecent = true } = {},
): Promise<void> {
  try {
    const names = await listFolder(OUTBOX_FOLDER);
    if (!names.length) return;
    const rowsJson = await readStoredRowsJson();
    for (const uri of names.map((name) => addressIn(OUTBOX_FOLDER, name))) {
      const info = await fileInfo(uri);
      const isRecent = keepsRecent && info.exists && info.modifiedAt > Date.now() - RECENT_MS;
      if (!isRecent && !rowsJson.includes(`${uri}/`)) await removeFile(uri);
    }
  } catch {}
}
