import { isRecord } from '@/lib/isRecord';
import { readJson, writeSafely } from '@/platform/files/safeFiles';
import { MEDIA_FOLDER, mutateFiles, watchClearing } from './mediaFolder';

const WRITE_DELAY_MS = 1000;

/**
 * A small JSON file next to the media. It is loaded when first needed and saved a second after a change.
 * `onLoad` gets the stored content, and `getContent` returns the one to store.
 */
export function createMediaIndex(
  name: string,
  onLoad: (stored: Readonly<Record<string, unknown>>) => void,
  getContent: () => Readonly<Record<string, unknown>>,
) {
  let loaded: Promise<void> | null = null;
  let timer: ReturnType<typeof setTimeout> | null = null;

  async function read() {
    const wasCleared = watchClearing();
    // Waits for running changes.
    await mutateFiles(async () => {});
    const stored = await readJson(MEDIA_FOLDER + name);
    if (isRecord(stored) && !wasCleared()) onLoad(stored);
  }

  async function write() {
    const wasCleared = watchClearing();
    // Loads the stored entries first, because the new file would lose them.
    await load();
    await mutateFiles(async () => {
      if (!wasCleared()) await writeSafely(MEDIA_FOLDER + name, JSON.stringify(getContent()));
    });
  }

  function load(): Promise<void> {
    loaded ??= read();
    return loaded;
  }

  return {
    load,
    changed() {
      timer ??= setTimeout(() => {
        timer = null;
        write().catch(() => {});
      }, WRITE_DELAY_MS);
    },
    forget() {
      loaded = null;
      if (timer) clearTimeout(timer);
      timer = null;
    },
  };
}
