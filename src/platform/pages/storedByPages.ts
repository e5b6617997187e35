import { parseJson } from '@/lib/parseJson';
import { createQueue } from '@/lib/queue';
import { fields, mapOf, orNull, type Read, text } from '@/lib/readers';
import { readLongText, removeLongTexts, writeLongText } from '@/platform/files/longTexts';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { oneWindowAtATime } from '@/platform/storage/openWindows';

/** Pages of strangers may store nothing themselves, as they would share it with the app: so the app does that for them. */
const PREFIX = 'duriv.pages.stored.';

/** In letters: more than pages have room for in several windows. One that gets around that would never open again. */
const MOST_KEPT = 12_000_000;

/** What a page has changed: texts by name, null for one that is gone. */
export const changedItems = mapOf(orNull(text));
export type ChangedItems = Read<typeof changedItems>;

const inTurn = createQueue();

const leaving = new Map<string, Promise<unknown>>();

/** A page that goes may store much in its last moment. Whoever opens it again at once finds that, too. */
export function waitForLeaving(name: string, page: Promise<unknown>): void {
  leaving.set(name, Promise.allSettled([leaving.get(name), page]));
}

export const readStored = async (name: string): Promise<string | null> => {
  await leaving.get(name);
  const read = () => readLongText(PREFIX + name);
  return inTurn(() => oneWindowAtATime(PREFIX + name, read)).catch(() => null);
};

/** The same page may be open in several windows: what others have written stays. */
export const keepStored = (name: string, changed: ChangedItems): Promise<void> =>
  inTurn(() =>
    oneWindowAtATime(PREFIX + name, async () => {
      const known = fields(parseJson((await readLongText(PREFIX + name)) ?? ''));
      const items = Object.entries({ ...known, ...changed }).filter(([, item]) => item !== null);
      const stored = JSON.stringify(Object.fromEntries(items));
      if (stored.length <= MOST_KEPT) await writeLongText(PREFIX + name, stored);
    }),
  ).catch(() => {});

let purges = 0;

/** Pages tell of changes also as they go, maybe because their user has signed out: then nothing of it stays. */
export function createKeeper(name: string) {
  const begunAt = purges;
  return (changed: ChangedItems | undefined): void => {
    if (changed && purges === begunAt) void keepStored(name, changed);
  };
}

const storedKeys = async () => (await keyValueStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));

export const hasStored = async (): Promise<boolean> => (await storedKeys()).length > 0;

export async function forgetStored(): Promise<void> {
  purges += 1;
  await removeLongTexts(await storedKeys());
}
