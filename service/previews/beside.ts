import { existsSync } from 'node:fs';
import { join } from 'node:path';

/** What was made of a file before anybody asked, and what is kept of it: a folder next to the file. */
export const besideFolder = (path: string) => `${path}.beside`;

export function beside(path: string, name: string): string | null {
  const place = join(besideFolder(path), name);
  return existsSync(place) ? place : null;
}
