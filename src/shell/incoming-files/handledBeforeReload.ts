import { parseJson } from '@/lib/parseJson';
import { list, number, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { launchAfterReload } from '@/update/carry-over/launchAfterReload';

const KEY = 'duriv.incoming.handledBeforeReload';
const VALID_MS = 600_000;
const MOST = 20;

const arrivedHere: string[] = [];
export const noteIncoming = (url: string) => arrivedHere.push(url);

/**
 * Android reports the launch address again after a restart into a new version, so handled addresses are
 * stored.
 */
export async function noteIncomingBeforeReload(): Promise<void> {
  if (!arrivedHere.length) return;
  const note = JSON.stringify({ urls: arrivedHere.slice(-MOST), at: Date.now() });
  await keyValueStorage.setItem(KEY, note).catch(() => {});
}

const storedNote = record({ urls: list(text), at: number });

async function read(): Promise<readonly string[]> {
  const stored = await keyValueStorage.getItem(KEY);
  if (stored === null) return [];
  await keyValueStorage.removeItem(KEY);
  const note = storedNote(parseJson(stored));
  // At any start but one into a new version, the same address may bring something new.
  return note && launchAfterReload() && Date.now() - note.at <= VALID_MS ? note.urls : [];
}

let handled: Promise<readonly string[]> | null = null;

export async function wasHandledBeforeReload(url: string): Promise<boolean> {
  handled ??= read().catch(() => []);
  return (await handled).includes(url);
}
