import { readdirSync } from 'node:fs';
import { join, resolve } from 'node:path';

/** The files of a folder with this ending whose names contain `wanted`. */
export function trialFiles(folder: string, ending: string, wanted = ''): string[] {
  const files = readdirSync(folder).filter((file) => file.endsWith(ending) && file.includes(wanted));
  if (!files.length) {
    console.error(`Nothing in ${folder}/ is called "${wanted}".`);
    process.exit(1);
  }
  return files.sort();
}

export const loadAll = <T>(folder: string, ending: string, wanted?: string): Promise<T[]> =>
  Promise.all(
    trialFiles(folder, ending, wanted).map(async (file) => {
      const loaded = await import(resolve(join(folder, file)));
      return loaded.default?.default ?? loaded.default;
    }),
  );
