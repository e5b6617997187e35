import { existsSync, readdirSync } from 'node:fs';
import { join, resolve } from 'node:path';

/** The default export of every file of a folder that has the given ending. */
export async function loadAll<T>(folder: string, ending: string, wanted: string | undefined): Promise<T[]> {
  if (!existsSync(folder)) return [];
  const files = readdirSync(folder)
    .filter((file) => file.endsWith(ending) && (!wanted || file.includes(wanted)))
    .sort();
  return Promise.all(
    files.map(async (file) => {
      const loaded = await import(resolve(join(folder, file)));
      return loaded.default?.default ?? loaded.default;
    }),
  );
}
