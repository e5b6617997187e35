import { existsSync, readdirSync } from 'node:fs';
import { join, resolve } from 'node:path';

/** The files of a folder that have the given ending, or those of them that are wanted. */
export const trialFiles = (folder: string, ending: string, wanted = ''): string[] =>
  existsSync(folder)
    ? readdirSync(folder)
        .filter((file) => file.endsWith(ending) && file.includes(wanted))
        .sort()
    : [];

/** Their default exports. */
export const loadAll = <T>(folder: string, ending: string, wanted?: string): Promise<T[]> =>
  Promise.all(
    trialFiles(folder, ending, wanted).map(async (file) => {
      const loaded = await import(resolve(join(folder, file)));
      return loaded.default?.default ?? loaded.default;
    }),
  );
