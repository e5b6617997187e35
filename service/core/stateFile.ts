import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { isRecord } from './http';

const WRITE_DELAY_MS = 200;

/** Keeps a value as one JSON file, written whole and moved into place: a crash leaves the one before. */
export function createStateFile(folder: string, current: () => unknown) {
  mkdirSync(folder, { recursive: true });
  const path = join(folder, 'state.json');
  const part = `${path}.part`;
  let timer: NodeJS.Timeout | null = null;
  let writing: Promise<void> = Promise.resolve();

  const write = async () => {
    await writeFile(part, JSON.stringify(current()));
    await rename(part, path);
  };

  return {
    read(): unknown {
      return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {};
    },
    writeSoon() {
      timer ??= setTimeout(() => {
        timer = null;
        writing = writing
          .then(write)
          .catch((error) => console.error('The state could not be written:', error));
      }, WRITE_DELAY_MS);
    },
    async close() {
      if (timer) clearTimeout(timer);
      timer = null;
      await writing;
      writeFileSync(part, JSON.stringify(current()));
      renameSync(part, path);
    },
  };
}

/** What was kept, over what a newer version of the service has in addition. */
export function mergeState<State extends object>(seeded: State, kept: unknown): State {
  if (!isRecord(kept)) return seeded;
  const merge = ([family, part]: [string, object]) => [family, { ...part, ...Object(kept[family]) }];
  return Object.fromEntries(Object.entries(seeded).map(merge));
}
