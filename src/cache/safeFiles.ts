import { fileInfo, listFolder, moveFile, readText, removeFile, writeText } from '@/platform/fileSystem';

const UNFINISHED = '.tmp';

/** Writes beside the file, then moves it into place: the old text stays whole until the new one is. */
export async function writeSafely(uri: string, text: string): Promise<void> {
  await writeText(uri + UNFINISHED, text);
  await moveFile(uri + UNFINISHED, uri);
}

/** The JSON value of a file; nothing when it is missing or can't be read. */
export async function readJson(uri: string): Promise<unknown> {
  try {
    return JSON.parse(await readText(uri));
  } catch {
    return undefined;
  }
}

/**
 * Clears up after writes that a crash cut short. Android replaces a file by deleting it first:
 * a crash in between leaves the new text only under its unfinished name.
 */
export async function recoverUnfinished(folder: string): Promise<void> {
  const names = await listFolder(folder).catch(() => []);
  const unfinished = names.filter((name) => name.endsWith(UNFINISHED));
  await Promise.all(
    unfinished.map(async (name) => {
      const uri = folder + name;
      const target = uri.slice(0, -UNFINISHED.length);
      const whole = !(await fileInfo(target)).exists && (await readJson(uri)) !== undefined;
      await (whole ? moveFile(uri, target) : removeFile(uri));
    }),
  ).catch(() => {});
}
