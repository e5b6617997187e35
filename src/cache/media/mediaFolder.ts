import { createQueue } from '@/lib/queue';
import { documentFolder, fileInfo, removeFile } from '@/platform/files/fileSystem';

export const MEDIA_FOLDER = `${documentFolder}duriv-media-cache/`;
/** Below it: what somebody has opened in an incognito chat. */
export const INCOGNITO_MEDIA = 'incognito/';

/** Every change of the folder goes through here, so that none meets another halfway. */
export const mutateFiles = createQueue();

/** Files that are there for certain: views get them without a look at the disk. */
const known = new Set<string>();
let clearing = new AbortController();

function forgetBelow(folder: string) {
  for (const id of known) if (id.startsWith(folder)) known.delete(id);
}

/** Fires when the folder is cleared. What began before must then have no effect. */
export const untilCleared = () => clearing.signal;

/** Tells later whether the folder was cleared since now. */
export function watchClearing(): () => boolean {
  const { signal } = clearing;
  return () => signal.aborted;
}

export const clearedError = () => new Error('media cache was cleared');

export const isKnownFile = (id: string) => known.has(id);
export const noteFile = (id: string) => known.add(id);
export const forgetFile = (id: string) => known.delete(id);

export async function sizeOf(uri: string): Promise<number> {
  const info = await fileInfo(uri);
  return info.exists && !info.folder ? info.size : 0;
}

/** Looks at the disk, after all changes under way. */
export async function findFile(id: string): Promise<boolean> {
  const wasCleared = watchClearing();
  await mutateFiles(async () => {});
  const found = (await sizeOf(MEDIA_FOLDER + id)) > 0 && !wasCleared();
  if (found) noteFile(id);
  return found;
}

function remove(folder: string): Promise<void> {
  forgetBelow(folder);
  return mutateFiles(() => removeFile(MEDIA_FOLDER + folder));
}

/** The chat has ended. Also at the start: an app that was closed in the middle left them behind. */
export const clearIncognitoMedia = (): Promise<void> => remove(INCOGNITO_MEDIA).catch(() => {});

export function clearFolder(): Promise<void> {
  clearing.abort();
  clearing = new AbortController();
  return remove('');
}
