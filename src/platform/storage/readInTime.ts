import { createAbortScope, untilAborted } from '@/lib/abortScope';
import type { TextStorage } from './textStorage';

const PATIENCE_MS = 8000;

/** Some devices never answer a read, and the whole start waits for some. */
export const readInTime = <Storage extends TextStorage>(storage: Storage): Storage => ({
  ...storage,
  getItem(key) {
    const { signal, cleanup } = createAbortScope(null, PATIENCE_MS);
    return untilAborted(storage.getItem(key), signal).finally(cleanup);
  },
});
