import { createFileQueue } from '@/cache/messages/fileQueue';
import { storedJson } from '@/cache/storedJson';
import { parseJson } from '@/lib/parseJson';
import { list, record, text } from '@/lib/readers';
import { removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { keepAtTheEnd, takeFromTheEnd } from '@/platform/storage/lastMoment';
import { appState } from '@/platform/system/appState';

/** Gives what the file is to hold when its turn comes; null: the file is to go. */
type Text = () => string | null;

export const fileQueue = createFileQueue();
/** What the device doesn't have yet, by file. */
const unwritten = new Map<string, Text>();
/** The last write of each file, until it has succeeded. */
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
  // A full device refused some: its user may have made room by now.
  for (const [uri, text] of unwritten) if (text() !== null) follow(uri, text, fileQueue.write(uri, text));
  // A suspended app gets no timers: what waits for its second is written before.
  if (phase !== 'active') fileQueue.flush();
});

keepAtTheEnd(() =>
  unwritten.size ? storedJson([...unwritten].map(([uri, text]) => ({ uri, text: text() }))) : null,
);

const readLastWords = list(record({ uri: text }, { text }));

/** Pages ended before all was written. */
export async function writeLastWords(): Promise<void> {
  const words = takeFromTheEnd().flatMap((left) => readLastWords(parseJson(left)) ?? []);
  const waiting = words.map(({ uri, text: draft }) => ({ uri, draft, write: () => draft ?? null }));
  // This page may end as soon: until they are written, they are its last words, too.
  for (const { uri, write } of waiting) if (!unwritten.has(uri)) unwritten.set(uri, write);
  for (const { uri, draft, write } of waiting) {
    const writing = draft ? writeSafely(uri, draft) : removeFile(uri);
    follow(uri, write, writing);
    await writing.catch(() => {});
  }
}

/** What was in it may stand in another file, written in the same breath: that is on the device first. */
async function removeAfterOthers(uri: string, isStillGone: () => boolean): Promise<void> {
  await null;
  fileQueue.flush();
  await fileQueue.settled();
  if (isStillGone()) await fileQueue.remove(uri);
}

/** Whatever ends the page until then. What can't be written is tried again with the next change. */
export function writeSurely(uri: string, text: Text, isGone: boolean) {
  unwritten.set(uri, text);
  const isStillGone = () => unwritten.get(uri) === text;
  follow(uri, text, isGone ? removeAfterOthers(uri, isStillGone) : fileQueue.write(uri, text));
}

/** The newest texts of files that the device has yet to write. */
export const unwrittenTexts = (): ReadonlyMap<string, string | null> =>
  new Map([...unwritten].map(([uri, text]) => [uri, text()]));

export const forgetUnwritten = (uri: string) => unwritten.delete(uri);

/** Answers when all that was to be written so far is on the device; false when some of it can't be. Never fails. */
export async function allWritten(): Promise<boolean> {
  fileQueue.flush();
  await fileQueue.settled();
  return (await Promise.all(writes.values())).every(Boolean);
}
