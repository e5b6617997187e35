import { withTimeout } from '../system/nativeCalls';
import type { TextStorage } from './textStorage';

const READ_TIMEOUT_MS = 8000;

/** On some devices a read never returns, which would block the start of the app. */
export const readInTime = <Storage extends TextStorage>(storage: Storage): Storage => ({
  ...storage,
  getItem: (key) => withTimeout(storage.getItem(key), READ_TIMEOUT_MS),
});
