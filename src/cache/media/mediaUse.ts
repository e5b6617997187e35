/*
 * Remembers when each cached media file was last used and deletes the least recently used ones
 * once the folder grows too large. Uses collect in a map that a small index file carries over
 * restarts. A trim loads that index first, then measures the folder, and drops each deleted file
 * from the map as well.
 */
import { fileInfo, listFolder, removeFile } from '@/platform/files/fileSystem';
import { forgetFile, MEDIA_FOLDER, mutateFiles, watchClearing } from './mediaFolder';
import { createMediaIndex } from './mediaIndex';

const MEBIBYTE = 1024 * 1024;
/** Above `TRIM_ABOVE`, files are deleted until `TRIM_TO` is reached, so that this happens rarely. */
const TRIM_ABOVE = { files: 900, bytes: 1024 * MEBIBYTE };
const TRIM_TO = { files: 700, bytes: 768 * MEBIBYTE };
const UNFINISHED_FILE = /\.tmp(\.download)?$/;
const MAX_UNFINISHED_AGE_MS = 3 * 86_400_000;
/** Pictures arrive in groups: the delay lets one trim serve all of them. */
const TRIM_DELAY_MS = 5000;

const lastUse = new Map<string, number>();

const index = createMediaIndex(
  '.access-index.json',
  (stored) => {
    for (const [id, time] of Object.entries(stored)) {
      // A use noted before the index was loaded is newer than the stored one, so it wins.
      if (Number(time) > 0 && !lastUse.has(id)) lastUse.set(id, Number(time));
    }
  },
  () => Object.fromEntries(lastUse),
);

export const ensureAccessIndex = index.load;

/** Notes that a file was used now. Files that weren't used for long are deleted first. */
export function touch(id: string) {
  lastUse.set(id, Date.now());
  index.changed();
}

export function forgetRemovedFile(id: string) {
  forgetFile(id);
  lastUse.delete(id);
}

let trimTimer: ReturnType<typeof setTimeout> | null = null;

/**
 * The timer stays set until the trim has ended, so calls made meanwhile start no second one.
 */
export function scheduleTrim() {
  trimTimer ??= setTimeout(() => {
    trim()
      .catch(() => {})
      .finally(() => {
        trimTimer = null;
      });
  }, TRIM_DELAY_MS);
}

export function forgetAllUse() {
  lastUse.clear();
  index.forget();
  if (trimTimer) clearTimeout(trimTimer);
  trimTimer = null;
}

async function trim() {
  const wasCleared = watchClearing();
  const remove = (name: string) =>
    mutateFiles(async () => {
      if (wasCleared()) return;
      await removeFile(MEDIA_FOLDER + name);
      forgetRemovedFile(name);
    });

  await ensureAccessIndex();
  const files: { name: string; size: number; usedAt: number }[] = [];
  for (const name of await listFolder(MEDIA_FOLDER)) {
    // The indexes share this folder but are not media: they are neither counted nor deleted.
    if (name.endsWith('-index.json')) continue;
    const info = await fileInfo(MEDIA_FOLDER + name);
    if (wasCleared()) return;
    if (!info.exists || info.isFolder) continue;
    if (!UNFINISHED_FILE.test(name)) {
      // A file without a noted use counts as used when it was last modified.
      files.push({ name, size: info.size, usedAt: lastUse.get(name) ?? info.modifiedAt });
    } else if (info.modifiedAt < Date.now() - MAX_UNFINISHED_AGE_MS) {
      await remove(name);
    }
  }

  let count = files.length;
  let bytes = files.reduce((sum, { size }) => sum + size, 0);
  if (count <= TRIM_ABOVE.files && bytes <= TRIM_ABOVE.bytes) return;
  for (const { name, size } of files.sort((a, b) => a.usedAt - b.usedAt)) {
    // Both limits must be met: 901 small files shrink to 700, but large ones may leave fewer.
    if (wasCleared() || (count <= TRIM_TO.files && bytes <= TRIM_TO.bytes)) break;
    await remove(name);
    count -= 1;
    bytes -= size;
  }
  if (!wasCleared()) index.changed();
}
