import { createFileQueue } from '@/cache/messages/fileQueue';
import { storedJson } from '@/cache/storedJson';
import { parseJson } from '@/lib/parseJson';
import { list, record, text } from '@/lib/readers';
import { removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { saveOnPageClose, takeSavedOnPageClose } from '@/platform/storage/pageClose';
import { appState } from '@/platform/system/appState';

/** Returns the content to write, or null to delete the file. */
type Text = () => string | null;

export const fileQueue = createFileQueue();
/** Content that isn't on the device yet, by file. */
const unwritten = new Map<string, Text>();
/** The last write of each file, until it succeeds. */
const writes = new Map<string, Promise<boolean>>();

function follow(uri: string, text: Text, writing: Promise<void>) {
  const written = writing.then(
    () => true,
    () => false,
  );
  writes.set(uri, written);
  void written.then((isWritten) => {
    if (!isWritten) return;
    if (unwritten.get(uri) === text) unwritten.delete(uri);
    if (writes.get(uri) === written) writes.delete(uri);
  });
}

appState.subscribe((phase) => {
  // Tries failed writes again: the user may have made room on the device.
  for (const [uri, text] of unwritten) if (text() !== null) follow(uri, text, fileQueue.write(uri, text));
  // Timers stop when Android suspends the app, so pending writes start before.
  if (phase !== 'active') fileQueue.flush();
});

saveOnPageClose(() =>
  unwritten.size ? storedJson([...unwritten].map(([uri, text]) => ({ uri, text: text() }))) : null,
);

const readLastWords = list(record({ uri: text }, { text }));

/** Writes the content that the last browser page couldn't write before it was closed. */
export async function writeLeftovers(): Promise<void> {
  const words = takeSavedOnPageClose().flatMap((left) => readLastWords(parseJson(left)) ?? []);
  const waiting = words.map(({ uri, text: draft }) => ({ uri, draft, write: () => draft ?? null }));
  // Kept as unwritten until it is on disk, because this page may also be closed before.
  for (const { uri, write } of waiting) if (!unwritten.has(uri)) unwritten.set(uri, write);
  for (const { uri, draft, write } of waiting) {
    const writing = draft ? writeSafely(uri, draft) : removeFile(uri);
    follow(uri, write, writing);
    await writing.catch(() => {});
  }
}

/**
 * The content may have moved to another file in the same moment. That file is written first, so that nothing
 * is lost.
 */
async function removeAfterOthers(uri: string, isStillGone: () => boolean): Promise<void> {
  await null;
  fileQueue.flush();
  await fileQueue.settled();
  if (isStillGone()) await fileQueue.remove(uri);
}

/**
 * Writes or deletes a file, even if the browser page is closed before. After a failure, the next change tries
 * again.
 */
export function writeReliably(uri: string, text: Text, isGone: boolean) {
  unwritten.set(uri, text);
  const isStillGone = () => unwritten.get(uri) === text;
  follow(uri, text, isGone ? removeAfterOthers(uri, isStillGone) : fileQueue.write(uri, text));
}

/** The latest content of files that aren't written yet. */
export const unwrittenTexts = (): ReadonlyMap<string, string | null> =>
  new Map([...unwritten].map(([uri, text]) => [uri, text()]));

export const forgetUnwritten = (uri: string) => unwritten.delete(uri);

/** Resolves when everything is written; to false if something can't be written. Never fails. */
export async function allWritten(): Promise<boolean> {
  fileQueue.flush();
  await fileQueue.settled();
  return (await Promise.all(writes.values())).every(Boolean);
}
