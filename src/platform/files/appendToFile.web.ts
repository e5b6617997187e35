/*
 * Reads the whole source first, then appends it to the target in a separate transaction.
 */
import { appendContent, readContent } from './browserFiles';

export const appendToFile = async (from: string, to: string): Promise<void> =>
  appendContent(to, await readContent(from));
