import { listFolder, moveFile, readText, removeFile, writeText } from '@/platform/files/fileSystem';

const TEMPORARY_EXTENSION = '.tmp';

/** Moves a temporary file into place, so that a crash leaves either the old text or the new one. */
export async function writeSafely(uri: string, text: string): Promise<void> {
  const temporaryUri = uri + TEMPORARY_EXTENSION;
  try {
    await writeText(temporaryUri, text);
    await moveFile(temporaryUri, uri);
  } catch (error) {
    await removeFile(temporaryUri).catch(() => {});
    throw error;
  }
}

export async function readJson(uri: string): Promise<unknown> {
  try {
    return JSON.parse(await readText(uri));
  } catch {
    return undefined;
  }
}

export async function removeTemporaryFiles(folder: string): Promise<void> {
  const names = await listFolder(folder).catch(() => []);
  const temporaryNames = names.filter((name) => name.endsWith(TEMPORARY_EXTENSION));
  await Promise.allSettled(temporaryNames.map((name) => removeFile(folder + name)));
}
