import type { OpenChat } from '@/chat/openChat';
import { memoize } from '@/lib/memoize';

const LONGEST_MEASURED_MS = 3000;

type Streamed = {
  /** Pieces that wait to be drawn: they all belong to one row. */
  waiting: { readonly rowId: string; readonly text: string; readonly thinking: string } | null;
  /** Ends the scheduled drawing. */
  cancel: (() => void) | null;
  /** What drawing the rows of a reply takes, in milliseconds. */
  drawing: { rowId: string; length: number; at: number; cost: number; since: number };
};

export const streamedText = memoize(
  (_: OpenChat): Streamed => ({
    waiting: null,
    cancel: null,
    drawing: { rowId: '', length: 0, at: 0, cost: 0, since: 0 },
  }),
);

/** Forgets what was collected: the screen shows something else. */
export function dropStreamedText(chat: OpenChat) {
  const streamed = streamedText(chat);
  streamed.cancel?.();
  streamed.cancel = null;
  streamed.waiting = null;
}

/** Gives what was collected. Whoever takes it has to put it into its row. */
export function takeStreamedText(chat: OpenChat): Streamed['waiting'] {
  const { waiting, drawing } = streamedText(chat);
  dropStreamedText(chat);
  if (waiting) drawing.at = drawing.since = Date.now();
  return waiting;
}

/** Rows with new text are on screen: what they have cost spaces the next ones. */
export function noteRowsDrawn(chat: OpenChat) {
  const { drawing } = streamedText(chat);
  if (!drawing.since) return;
  const taken = Date.now() - drawing.since;
  drawing.since = 0;
  // The app stood still meanwhile.
  if (taken > LONGEST_MEASURED_MS) return;
  drawing.cost = drawing.cost ? 0.7 * drawing.cost + 0.3 * taken : taken;
}
