import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { installedAt } from '@/platform/system/appInfo';
import { bundleUpdater } from '@/platform/system/bundleUpdater';

export const SEEN_UPDATE = 'duriv.update.seenId';
const EMBEDDED = 'embedded';

/** Answers whether the value really stands there. Never fails. */
export async function remember(key: string, value: string): Promise<boolean> {
  try {
    await keyValueStorage.setItem(key, value);
    return (await keyValueStorage.getItem(key)) === value;
  } catch {
    return false;
  }
}

/** Whether the running scripts were made after the app came onto the device; null when nobody can tell. */
async function isNewerThanApp(): Promise<boolean | null> {
  const { createdAt } = bundleUpdater.running;
  const installed = await installedAt();
  return createdAt && installed ? createdAt > installed : null;
}

/**
 * The update that runs and that nobody has heard of yet, or null. One that is passed over is noted, so that it doesn't
 * come up later.
 */
export async function updateToSay(): Promise<string | null> {
  if (!bundleUpdater.isEnabled) return null;
  const id = bundleUpdater.running.id ?? EMBEDDED;
  try {
    const seen = await keyValueStorage.getItem(SEEN_UPDATE);
    if (seen === id) return null;
    if (id !== EMBEDDED) {
      const isNewer = await isNewerThanApp();
      if (seen ? isNewer !== false : isNewer === true) return id;
    }
    void remember(SEEN_UPDATE, id);
  } catch {
    // Better no word than the same one at every start.
  }
  return null;
}
