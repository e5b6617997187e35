import { createQueue } from '@/lib/queue';
import { documentFolder, fileInfo, removeFile } from '@/platform/files/fileSystem';

export const MEDIA_FOLDER = `${documentFolder}duriv-media-cache/`;
export const INCOGNITO_MEDIA = 'incognito/';

/** Runs changes of the folder one after another. */
export const mutateFiles = createQueue();

/** Files that certainly exist, so that views get their URI without looking on disk. */
const knownIds = new Set<string>();
let clearing = new AbortController();

function forgetBelow(folder: string) {
  for (const id of knownIds) if (id.startsWith(folder)) knownIds.delete(id);
}

/** Aborted when the folder is cleared: work that began earlier must store nothing. */
export const clearingSignal = () => clearing.signal;

/** Returns a function that says whether the folder has been cleared since this call. */
export function watchClearing(): () => boolean {
  const { signal } = clearing;
  return () => signal.aborted;
}

export const clearedError = () => new Error('media cache was cleared');

export const isKnownFile = (id: string) => knownIds.has(id);
export const noteFile = (id: string) => knownIds.add(id);
export const forgetFile = (id: string) => knownIds.delete(id);

export async function sizeOf(uri: string): Promise<number> {
  const info = await fileInfo(uri);
  return info.exists && !info.isFolder ? info.size : 0;
}

/** Waits for running changes before it looks on disk. */
export async function findFile(id: string): Promise<boolean> {
  const wasCleared = watchClearing();
  await mutateFiles(async () => {});
  const exists = (await sizeOf(MEDIA_FOLDER + id)) > 0 && !wasCleared();
  if (exists) noteFile(id);
  return exists;
}

function remove(folder: string): Promise<void> {
  forgetBelow(folder);
  return mutateFiles(() => removeFile(MEDIA_FOLDER + folder));
}

/** Call this when an incognito chat ends, and at the start, because the app may have ended with the chat open. */
export const clearIncognitoMedia = (): Promise<void> => remove(INCOGNITO_MEDIA).catch(() => {});

export function clearFolder(): Promise<void> {
  clearing.abort();
  clearing = new AbortController();
  return remove('');
}
