import 'expo';
import { pause } from '@/lib/pause';

const PAUSES_MS = [300, 1500];

let coming = 0;

/** Other downloads should wait while this is true: on a slow connection they would delay the scripts. */
export const areScriptsLoading = () => coming > 0;

/** In browsers, `import()` downloads the scripts, so `load` is retried after short network failures. */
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
