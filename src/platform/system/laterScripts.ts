// Brings along what fetches scripts.
import 'expo';
import { pause } from '@/lib/pause';

const PAUSES_MS = [300, 1500];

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
