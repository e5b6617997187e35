import type { ScrollMetrics } from './rowListTypes';

/** Android doesn't report the end of a screen reader's scroll: the list has stopped once it rests this long. */
const REST_MS = 120;
/** Android may report a place after the app has already asked for the next ones. */
const PLACES_KEPT = 5;

type Reader = { onStart(): void; onSettled(offset: number): void };

/**
 * Notices when a screen reader scrolls the list. Android then reports only scroll events, as for the app's own
 * scrolls. But those lead towards places that the app has asked for, or to the end of a list that became shorter.
 */
export function createScreenReaderScroll({ onStart, onSettled }: Reader) {
  /** Offsets that the app has asked for, the newest first. While there are none, all scrolls are the reader's. */
  let appOffsets: readonly number[] = [0];
  let lastOffset = 0;
  let restTimer: ReturnType<typeof setTimeout> | undefined;

  function isByApp({ offset, content, viewport }: ScrollMetrics): boolean {
    const [newest] = appOffsets;
    if (newest === undefined) return false;
    const isCloser = Math.abs(offset - newest) < Math.abs(lastOffset - newest);
    const isAtEnd = offset >= content - viewport - 1;
    return isCloser || isAtEnd || appOffsets.some((place) => Math.abs(offset - place) <= 1);
  }

  return {
    noteAppScroll(offset: number) {
      appOffsets = [offset, ...appOffsets.slice(0, PLACES_KEPT - 1)];
    },
    /** The app scrolls to a row, whose offset it doesn't know. */
    noteJump() {
      appOffsets = [];
    },
    noteScroll(metrics: ScrollMetrics) {
      const isByReader = restTimer !== undefined || !isByApp(metrics);
      lastOffset = metrics.offset;
      if (!isByReader) return;
      if (!restTimer) {
        appOffsets = [];
        onStart();
      }
      clearTimeout(restTimer);
      restTimer = setTimeout(() => {
        restTimer = undefined;
        onSettled(metrics.offset);
      }, REST_MS);
    },
  };
}
