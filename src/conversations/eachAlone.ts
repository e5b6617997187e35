import { captureException } from '@/platform/crashReports';

/** Takes entries one by one. One that fails is reported and passed over: it must not hide the others. */
export function eachAlone<T>(entries: Iterable<T>, take: (entry: T) => void) {
  for (const entry of entries) {
    try {
      take(entry);
    } catch (error) {
      captureException(error);
    }
  }
}
