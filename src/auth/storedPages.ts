import { forgetStored } from '@/platform/pages/storedByPages';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { forgetPages } from '@/platform/system/privacy';

const OWNER_KEY = 'duriv.pages.owner';

const forgetAll = () => Promise.all([forgetPages(), forgetStored()]);

/**
 * Small apps keep a user's work on the device: it waits for the same account, and is gone for any other. What a visitor has
 * written is theirs who sign in then.
 */
export async function keepPagesOf(ownerId: string): Promise<void> {
  const known = await keyValueStorage.getItem(OWNER_KEY).catch(() => 'nobody knows');
  if (known === ownerId) return;
  if (known !== null) await forgetAll();
  await keyValueStorage.setItem(OWNER_KEY, ownerId);
}

export async function forgetStoredPages(): Promise<void> {
  await keyValueStorage.removeItem(OWNER_KEY).catch(() => {});
  await forgetAll();
}
