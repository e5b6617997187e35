import { listFolder, moveFile, readText, removeFile, writeText } from '@/platform/files/fileSystem';

const UNFINISHED = '.tmp';

/** Moves a temporary file into place, so that a crash leaves either the old text or the new one. */
export async function writeSafely(uri: string, text: string): Promise<void> {
  const unfinished = uri + UNFINISHED;
  try {
    await writeText(unfinished, text);
    await moveFile(unfinished, uri);
  } catch (error) {
    await removeFile(unfinished).catch(() => {});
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

export async function sweepUnfinished(folder: string): Promise<void> {
  const names = await listFolder(folder).catch(() => []);
  const unfinished = names.filter((name) => name.endsWith(UNFINISHED));
  await Promise.allSettled(unfinished.map((name) => removeFile(folder + name)));
}
