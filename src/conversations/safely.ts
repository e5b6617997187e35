import { captureException } from '@/platform/system/crashReports';

/** A step that fails is reported and passed over: what comes after it goes on. */
export function safely(step: () => void) {
  try {
    step();
  } catch (error) {
    captureException(error);
  }
}

/** Takes entries one by one, so that one that fails does not hide the others. */
export function forEachSafely<T>(entries: Iterable<T>, take: (entry: T) => void) {
  for (const entry of entries) safely(() => take(entry));
}
