/*
 * Turns the path of a file in the work folder into its address on the server.
 */
import { segment } from '@/api/request/callPaths';

const WORK_FOLDER = '/workspace/';

const isUnsafe = (part: string) =>
  part === '' || part === '.' || part === '..' || part.includes('\\') || part.includes('\0');

/** Fails if the path leads out of the work folder. */
export function computerFilePath(path: string): string {
  // `/workspace/a/b.txt` and `a/b.txt` give the same address. `/etc/x` fails, because its first
  // segment is empty, and so does a path that ends in a slash.
  const segments = (path.startsWith(WORK_FOLDER) ? path.slice(WORK_FOLDER.length) : path).split('/');
  if (segments.some(isUnsafe)) throw new Error('Invalid computer file path');
  return `/computer/files/${segments.map(segment).join('/')}`;
}
