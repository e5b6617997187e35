// Brings along what fetches scripts.
import 'expo';
import { pause } from '@/lib/pause';
import { holdsSet } from '@/update/calm/holds';
import { bundleUpdater } from './bundleUpdater';

const PAUSES_MS = [300, 1500];
const NO_LOOK = { color: '#000000', image: null, fit: 'cover', fades: false } as const;

let coming = 0;

/** On a slow line, whatever else is fetched holds them up. */
export const scriptsAreComing = () => coming > 0;

/** In browsers: brings scripts that don't come with the page. A line that is lost for a moment does no harm. */
export async function bringScripts<T>(load: () => Promise<T>): Promise<T> {
  coming += 1;
  try {
    return await loadPatiently(load);
  } finally {
    coming -= 1;
  }
}

async function loadPatiently<T>(load: () => Promise<T>): Promise<T> {
  for (const wait of PAUSES_MS) {
    try {
      return await load();
    } catch {
      await pause(wait);
    }
  }
  return load();
}

/**
 * In browsers, when scripts can't be had: a newer build may have taken their place, and then the page begins anew
 * with it. Drafts outlive that; whatever else somebody would lose holds it back.
 */
export async function leaveGoneBuild(): Promise<void> {
  try {
    if (!holdsSet() && (await bundleUpdater.check())) await bundleUpdater.reload(NO_LOOK);
  } catch {
    // No connection either.
  }
}
