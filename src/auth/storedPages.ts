import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { forgetStored } from '@/platform/storage/storedByPages';
import { forgetPages } from '@/platform/system/privacy';

const OWNER_KEY = 'duriv.pages.owner';

const forgetAll = () => Promise.all([forgetPages(), forgetStored()]);

/** Small apps keep a user's work on the device: it waits for the same account, and is gone for any other. */
export async function keepPagesOf(ownerId: string): Promise<void> {
  if ((await keyValueStorage.getItem(OWNER_KEY).catch(() => null)) === ownerId) return;
  await forgetAll();
  await keyValueStorage.setItem(OWNER_KEY, ownerId);
}

export async function forgetStoredPages(): Promise<void> {
  await keyValueStorage.removeItem(OWNER_KEY).catch(() => {});
  await forgetAll();
}
