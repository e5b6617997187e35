/*
 * Appends by rewriting the target with its old content followed by the source's.
 */
import { readContent, writeContent } from './browserFiles';

export async function appendToFile(from: string, to: string): Promise<void> {
  await writeContent(to, new Blob([await readContent(to), await readContent(from)]));
}
