import { withTimeout } from '../system/nativeCalls';
import type { TextStorage } from './textStorage';

const PATIENCE_MS = 8000;

/** Some devices never answer a read, and the whole start waits for some. */
export const readInTime = <Storage extends TextStorage>(storage: Storage): Storage => ({
  ...storage,
  getItem: (key) => withTimeout(storage.getItem(key), PATIENCE_MS),
});
