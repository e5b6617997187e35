// Sets up the loading of scripts by `import()`.
import 'expo';
import { pause } from '@/lib/pause';

const PAUSES_MS = [300, 1500];

let coming = 0;

/** While true, other downloads should wait, because they would delay the scripts on a slow connection. */
export const areScriptsLoading = () => coming > 0;

/** Loads scripts that aren't part of the first page in browsers. Retries after short network failures. */
export async function loadScripts<T>(load: () => Promise<T>): Promise<T> {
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
