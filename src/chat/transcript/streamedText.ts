import type { OpenChat } from '@/chat/openChat';

const LONGEST_MEASURED_MS = 3000;

type Streamed = {
  /** Pieces that wait to be drawn: they all belong to one row. */
  waiting: { readonly rowId: string; readonly text: string; readonly thinking: string } | null;
  /** Ends the scheduled drawing. */
  cancel: (() => void) | null;
  /** What drawing the rows of a reply takes, in milliseconds. */
  drawing: { rowId: string; length: number; at: number; cost: number; since: number };
};

export const streamedText = () => ({
  streamed: {
    waiting: null,
    cancel: null,
    drawing: { rowId: '', length: 0, at: 0, cost: 0, since: 0 },
  } as Streamed,
});

/** Forgets what was collected: the screen shows something else. */
export function dropStreamedText({ streamed }: OpenChat) {
  streamed.cancel?.();
  streamed.cancel = null;
  streamed.waiting = null;
}

/** Gives what was collected. Whoever takes it has to put it into its row. */
export function takeStreamedText(chat: OpenChat): Streamed['waiting'] {
  const { waiting, drawing } = chat.streamed;
  dropStreamedText(chat);
  if (waiting) drawing.at = drawing.since = Date.now();
  return waiting;
}

/** Rows with new text are on screen: what they have cost spaces the next ones. */
export function noteRowsDrawn({ streamed: { drawing } }: OpenChat) {
  if (!drawing.since) return;
  const taken = Date.now() - drawing.since;
  drawing.since = 0;
  // The app stood still meanwhile.
  if (taken > LONGEST_MEASURED_MS) return;
  drawing.cost = drawing.cost ? 0.7 * drawing.cost + 0.3 * taken : taken;
}
