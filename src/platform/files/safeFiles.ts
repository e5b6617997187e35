import { listFolder, moveFile, readText, removeFile, writeText } from '@/platform/files/fileSystem';

const UNFINISHED = '.tmp';

/** Writes to a temporary file and then moves it, so that a crash leaves either the old or the new text. */
export async function writeSafely(uri: string, text: string): Promise<void> {
  const unfinished = uri + UNFINISHED;
  try {
    await writeText(unfinished, text);
    await moveFile(unfinished, uri);
  } catch (error) {
    // When storage is full, the incomplete file would only take up space.
    await removeFile(unfinished).catch(() => {});
    throw error;
  }
}

/** Undefined if the file is missing or invalid. */
export async function readJson(uri: string): Promise<unknown> {
  try {
    return JSON.parse(await readText(uri));
  } catch {
    return undefined;
  }
}

/** Removes temporary files of writes that were interrupted by a crash. */
export async function sweepUnfinished(folder: string): Promise<void> {
  const names = await listFolder(folder).catch(() => []);
  const unfinished = names.filter((name) => name.endsWith(UNFINISHED));
  await Promise.allSettled(unfinished.map((name) => removeFile(folder + name)));
}
