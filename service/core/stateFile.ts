import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { isRecord } from './http';

const WRITE_DELAY_MS = 200;

/** Saves a value as one JSON file, written beside and then renamed: a crash keeps the last version. */
export function createStateFile(folder: string, current: () => unknown) {
  mkdirSync(folder, { recursive: true });
  const path = join(folder, 'state.json');
  const part = `${path}.part`;
  let timer: NodeJS.Timeout | null = null;
  let writing: Promise<void> = Promise.resolve();
  let closed = false;

  const write = async () => {
    await writeFile(part, JSON.stringify(current()));
    await rename(part, path);
  };

  return {
    /** Null at the first start. */
    read(): unknown {
      return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : null;
    },
    writeSoon() {
      if (closed) return;
      timer ??= setTimeout(() => {
        timer = null;
        writing = writing
          .then(write)
          .catch((error) => console.error('The state could not be written:', error));
      }, WRITE_DELAY_MS);
    },
    async close() {
      closed = true;
      if (timer) clearTimeout(timer);
      timer = null;
      await writing;
      writeFileSync(part, JSON.stringify(current()));
      renameSync(part, path);
    },
  };
}

/**
 * Fills the state object in place, since routes hold references to its parts. Fields missing from an older
 * file keep their defaults.
 */
export function takeState(state: object, content: unknown) {
  if (!isRecord(content)) return;
  for (const [name, part] of Object.entries(state)) Object.assign(part, content[name]);
}
