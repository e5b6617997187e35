import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/** Browsers let fenced pages store nothing, as they would share it with the app: so the app does that for them. */
const PREFIX = 'duriv.pages.stored.';

export const readStored = (name: string): Promise<string | null> =>
  keyValueStorage.getItem(PREFIX + name).catch(() => null);

export const keepStored = (name: string, items: string): Promise<void> =>
  keyValueStorage.setItem(PREFIX + name, items).catch(() => {});

export async function forgetStored(): Promise<void> {
  const keys = await keyValueStorage.getAllKeys();
  await keyValueStorage.removeMany(keys.filter((key) => key.startsWith(PREFIX)));
}
