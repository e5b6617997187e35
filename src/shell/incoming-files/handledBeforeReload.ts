import { parseJson } from '@/lib/parseJson';
import { list, number, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { launchAfterReload } from '@/update/carry-over/launchAfterReload';

const KEY = 'duriv.incoming.handledBeforeReload';
const VALID_MS = 600_000;
const MAX_URLS = 20;

const urlsOfThisRun: string[] = [];
export const rememberHandledUrl = (url: string) => urlsOfThisRun.push(url);

/**
 * Android reports the launch address again after a restart into a new version, so handled addresses are
 * stored.
 */
export async function noteIncomingBeforeReload(): Promise<void> {
  if (!urlsOfThisRun.length) return;
  const note = JSON.stringify({ urls: urlsOfThisRun.slice(-MAX_URLS), at: Date.now() });
  await keyValueStorage.setItem(KEY, note).catch(() => {});
}

const readStoredNote = record({ urls: list(text), at: number });

async function readHandledUrls(): Promise<readonly string[]> {
  const stored = await keyValueStorage.getItem(KEY);
  if (stored === null) return [];
  await keyValueStorage.removeItem(KEY);
  const note = readStoredNote(parseJson(stored));
  // At any start but one into a new version, the same address may bring something new.
  return note && launchAfterReload() && Date.now() - note.at <= VALID_MS ? note.urls : [];
}

let handledUrls: Promise<readonly string[]> | null = null;

export async function wasHandledBeforeReload(url: string): Promise<boolean> {
  handledUrls ??= readHandledUrls().catch(() => []);
  return (await handledUrls).includes(url);
}
