import { statSync } from 'node:fs';
import { join } from 'node:path';

/** Pictures and documents that come with the service. */
export const seedPath = (name: string) => join(__dirname, 'seeds', name);

export const seedSize = (name: string) => statSync(seedPath(name)).size;
