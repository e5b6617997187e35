import { existsSync, statSync } from 'node:fs';
import { join } from 'node:path';

/** The path of a file that comes with the service. Later versions have their number in the name. */
export function seedPath(name: string, version = 1): string {
  const first = join(__dirname, 'seeds', name);
  const later = first.replace(/(\.\w+)$/, `-${version}$1`);
  return version > 1 && existsSync(later) ? later : first;
}

export const seedSize = (name: string, version?: number) => statSync(seedPath(name, version)).size;
