import { listFolder, moveFile, readText, removeFile, writeText } from '@/platform/files/fileSystem';

const UNFINISHED = '.tmp';

/** Writes beside the file, then moves it into place: at every moment the old or the new text is there, whole. */
export async function writeSafely(uri: string, text: string): Promise<void> {
  const unfinished = uri + UNFINISHED;
  try {
    await writeText(unfinished, text);
    await moveFile(unfinished, uri);
  } catch (error) {
    // On a full device the half that was written takes room from others.
    await removeFile(unfinished).catch(() => {});
    throw error;
  }
}

/** The JSON value of a file; nothing when it is missing or can't be read. */
export async function readJson(uri: string): Promise<unknown> {
  try {
    return JSON.parse(await readText(uri));
  } catch {
    return undefined;
  }
}

/** Removes what writes left behind that a crash cut short. */
export async function sweepUnfinished(folder: string): Promise<void> {
  const names = await listFolder(folder).catch(() => []);
  const unfinished = names.filter((name) => name.endsWith(UNFINISHED));
  await Promise.allSettled(unfinished.map((name) => removeFile(folder + name)));
}
