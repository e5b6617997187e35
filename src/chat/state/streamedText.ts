import type { OpenChat } from '@/chat/openChat';
import { memoize } from '@/lib/memoize';

const LONGEST_MEASURED_MS = 3000;

/** What has arrived of the running reply but isn't on screen yet, and how long rendering takes on this device. */
type Streamed = {
  /** Text that hasn't been rendered yet, all for the same row. */
  undrawn: { readonly rowId: string; readonly text: string; readonly thinking: string } | null;
  /** Cancels the scheduled rendering; null if none is scheduled. */
  cancelDrawing: (() => void) | null;
  drawing: {
    rowId: string;
    /** Characters received for this row. */
    length: number;
    drawnAt: number;
    averageMs: number;
    /** When a rendering began that isn't on screen yet; 0 if there is none. */
    startedAt: number;
  };
};

export const streamedText = memoize(
  (_: OpenChat): Streamed => ({
    undrawn: null,
    cancelDrawing: null,
    drawing: { rowId: '', length: 0, drawnAt: 0, averageMs: 0, startedAt: 0 },
  }),
);

export function dropStreamedText(chat: OpenChat) {
  const streamed = streamedText(chat);
  streamed.cancelDrawing?.();
  streamed.cancelDrawing = null;
  streamed.undrawn = null;
}

/** Returns the collected text. The caller has to add it to its row. */
export function takeStreamedText(chat: OpenChat): Streamed['undrawn'] {
  const { undrawn, drawing } = streamedText(chat);
  dropStreamedText(chat);
  if (undrawn) drawing.drawnAt = drawing.startedAt = Date.now();
  return undrawn;
}

/** Called when the rows are on screen, to measure how long rendering took. */
export function noteRowsDrawn(chat: OpenChat) {
  const { drawing } = streamedText(chat);
  if (!drawing.startedAt) return;
  const durationMs = Date.now() - drawing.startedAt;
  drawing.startedAt = 0;
  // So long a time means that the app was suspended.
  if (durationMs > LONGEST_MEASURED_MS) return;
  drawing.averageMs = drawing.averageMs ? 0.7 * drawing.averageMs + 0.3 * durationMs : durationMs;
}
