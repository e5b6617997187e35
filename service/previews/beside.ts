import { existsSync } from 'node:fs';
import { join } from 'node:path';

/** The folder next to a file with its ready-made previews. */
export const besideFolder = (path: string) => `${path}.beside`;

export function beside(path: string, name: string): string | null {
  const place = join(besideFolder(path), name);
  return existsSync(place) ? place : null;
}
