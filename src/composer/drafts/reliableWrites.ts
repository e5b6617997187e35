import { createFileQueue } from '@/cache/messages/fileQueue';
import { storedJson } from '@/cache/storedJson';
import { parseJson } from '@/lib/parseJson';
import { list, record, text } from '@/lib/readers';
import { removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { saveOnPageClose, takeSavedOnPageClose } from '@/platform/storage/pageClose';
import { appState } from '@/platform/system/appState';

/** Null deletes the file. */
type Text = () => string | null;

export const fileQueue = createFileQueue();
const unwritten = new Map<string, Text>();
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
  // Android suspends timers in the background, so pending writes start now.
  if (phase !== 'active') fileQueue.flush();
});

saveOnPageClose(() =>
  unwritten.size ? storedJson([...unwritten].map(([uri, text]) => ({ uri, text: text() }))) : null,
);

const readUnwritten = list(record({ uri: text }, { text }));

export async function writeLeftovers(): Promise<void> {
  const words = takeSavedOnPageClose().flatMap((left) => readUnwritten(parseJson(left)) ?? []);
  const waiting = words.map(({ uri, text: draft }) => ({ uri, draft, write: () => draft ?? null }));
  // Counts as unwritten until it is on disk, because this page may also be closed before.
  for (const { uri, write } of waiting) if (!unwritten.has(uri)) unwritten.set(uri, write);
  for (const { uri, draft, write } of waiting) {
    const writing = draft ? writeSafely(uri, draft) : removeFile(uri);
    follow(uri, write, writing);
    await writing.catch(() => {});
  }
}

/**
 * The content may have moved to another file at the same moment. Other files are written first, so that
 * nothing is lost.
 */
async function removeAfterOthers(uri: string, isStillGone: () => boolean): Promise<void> {
  await null;
  fileQueue.flush();
  await fileQueue.settled();
  if (isStillGone()) await fileQueue.remove(uri);
}

/**
 * Writes or deletes a file, even if the browser page is closed meanwhile. After a failure, the next change
 * tries again.
 */
export function writeReliably(uri: string, text: Text, isGone: boolean) {
  unwritten.set(uri, text);
  const isStillGone = () => unwritten.get(uri) === text;
  follow(uri, text, isGone ? removeAfterOthers(uri, isStillGone) : fileQueue.write(uri, text));
}

export const unwrittenTexts = (): ReadonlyMap<string, string | null> =>
  new Map([...unwritten].map(([uri, text]) => [uri, text()]));

export const forgetUnwritten = (uri: string) => unwritten.delete(uri);

/** Resolves to false if something can't be written. Never fails. */
export async function allWritten(): Promise<boolean> {
  fileQueue.flush();
  await fileQueue.settled();
  return (await Promise.all(writes.values())).every(Boolean);
}
