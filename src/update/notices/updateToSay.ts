import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { installedAt } from '@/platform/system/appInfo';
import { bundleUpdater } from '@/platform/system/bundleUpdater';

export const SEEN_UPDATE = 'duriv.update.seenId';
const EMBEDDED = 'embedded';

/** Resolves to false if the value couldn't be stored. */
export async function storeVerified(key: string, value: string): Promise<boolean> {
  try {
    await keyValueStorage.setItem(key, value);
    return (await keyValueStorage.getItem(key)) === value;
  } catch {
    return false;
  }
}

/** Whether the running version was made after the app was installed. Null if unknown. */
async function isNewerThanApp(): Promise<boolean | null> {
  const { createdAt } = bundleUpdater.running;
  const installed = await installedAt();
  return createdAt && installed ? createdAt > installed : null;
}

/**
 * Returns the running update's id if the user hasn't been told of the update, otherwise null. An update that
 * isn't announced is stored as seen.
 */
export async function updateToSay(): Promise<string | null> {
  if (!bundleUpdater.isEnabled) return null;
  const id = bundleUpdater.running.id ?? EMBEDDED;
  try {
    const seen = await keyValueStorage.getItem(SEEN_UPDATE);
    if (seen === id) return null;
    if (id !== EMBEDDED) {
      const isFirstStart = !seen;
      const isNewer = (await isNewerThanApp()) ?? !isFirstStart;
      if (isNewer) return id;
    }
    void storeVerified(SEEN_UPDATE, id);
  } catch {
    // No notice is better than the same one at every start.
  }
  return null;
}
