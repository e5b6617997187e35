// Makes `import()` work in browsers.
import 'expo';
import { pause } from '@/lib/pause';

const RETRY_DELAYS_MS = [300, 1500];

let loadingCount = 0;

/** Other downloads should wait while this is true: on a slow connection they would delay the scripts. */
export const areScriptsLoading = () => loadingCount > 0;

/** In browsers, `import()` downloads the scripts, so `load` is retried after short network failures. */
export async function loadScripts<T>(load: () => Promise<T>): Promise<T> {
  loadingCount += 1;
  try {
    return await loadWithRetries(load);
  } finally {
    loadingCount -= 1;
  }
}

async function loadWithRetries<T>(load: () => Promise<T>): Promise<T> {
  for (const delayMs of RETRY_DELAYS_MS) {
    try {
      return await load();
    } catch {
      await pause(delayMs);
    }
  }
  return load();
}
