import { createFileQueue } from '@/cache/messages/fileQueue';
import { storedJson } from '@/cache/storedJson';
import { parseJson } from '@/lib/parseJson';
import { list, record, text } from '@/lib/readers';
import { removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { saveOnPageClose, takeSavedOnPageClose } from '@/platform/storage/pageClose';
import { appState } from '@/platform/system/appState';

/** Returns the content of a file when it is written. Null deletes the file. */
type GetText = () => string | null;

export const fileQueue = createFileQueue();
/** Files whose newest content isn't on disk yet. */
const unwrittenFiles = new Map<string, GetText>();
/** The last write of each file. Resolves to false if it failed. */
const writes = new Map<string, Promise<boolean>>();

function trackWrite(uri: string, getText: GetText, writing: Promise<void>) {
  const written = writing.then(
    () => true,
    () => false,
  );
  writes.set(uri, written);
  void written.then((isWritten) => {
    if (!isWritten) return;
    if (unwrittenFiles.get(uri) === getText) unwrittenFiles.delete(uri);
    if (writes.get(uri) === written) writes.delete(uri);
  });
}

appState.subscribe((phase) => {
  // Tries failed writes again: the user may have made room on the device.
  for (const [uri, getText] of unwrittenFiles)
    if (getText() !== null) trackWrite(uri, getText, fileQueue.write(uri, getText));
  // Android suspends timers in the background, so pending writes start now.
  if (phase !== 'active') fileQueue.flush();
});

saveOnPageClose(() =>
  unwrittenFiles.size
    ? storedJson([...unwrittenTexts()].map(([uri, content]) => ({ uri, text: content })))
    : null,
);

const readUnwritten = list(record({ uri: text }, { text }));

/** Writes files that an earlier browser page couldn't write before it was closed. */
export async function writeLeftOnPageClose(): Promise<void> {
  const saved = takeSavedOnPageClose().flatMap((json) => readUnwritten(parseJson(json)) ?? []);
  const files = saved.map(({ uri, text: content }) => ({ uri, content, getText: () => content ?? null }));
  // Counts as unwritten until it is on disk, because this page may also be closed before.
  for (const { uri, getText } of files) if (!unwrittenFiles.has(uri)) unwrittenFiles.set(uri, getText);
  for (const { uri, content, getText } of files) {
    const writing = content ? writeSafely(uri, content) : removeFile(uri);
    trackWrite(uri, getText, writing);
    await writing.catch(() => {});
  }
}

/**
 * The content may have moved to another file at the same moment. Other files are written first, so that
 * nothing is lost.
 */
async function removeAfterOthers(uri: string, isStillGone: () => boolean): Promise<void> {
  // Lets the caller begin to write the other file.
  await null;
  fileQueue.flush();
  await fileQueue.settled();
  if (isStillGone()) await fileQueue.remove(uri);
}

/**
 * Writes or deletes a file, even if the browser page is closed meanwhile. After a failure, the next change
 * tries again.
 */
export function writeReliably(uri: string, getText: GetText, isGone: boolean) {
  unwrittenFiles.set(uri, getText);
  const isStillGone = () => unwrittenFiles.get(uri) === getText;
  trackWrite(uri, getText, isGone ? removeAfterOthers(uri, isStillGone) : fileQueue.write(uri, getText));
}

export const unwrittenTexts = (): ReadonlyMap<string, string | null> =>
  new Map([...unwrittenFiles].map(([uri, getText]) => [uri, getText()]));

export const forgetUnwritten = (uri: string) => unwrittenFiles.delete(uri);

/** Resolves to false if something can't be written. Never fails. */
export async function allWritten(): Promise<boolean> {
  fileQueue.flush();
  await fileQueue.settled();
  return (await Promise.all(writes.values())).every(Boolean);
}
