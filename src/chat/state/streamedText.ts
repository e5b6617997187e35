import type { OpenChat } from '@/chat/openChat';
import { memoize } from '@/lib/memoize';

const LONGEST_MEASURED_MS = 3000;

type Streamed = {
  /** Text that hasn't been rendered yet, all for the same row. */
  waiting: { readonly rowId: string; readonly text: string; readonly thinking: string } | null;
  cancel: (() => void) | null;
  drawing: { rowId: string; length: number; at: number; cost: number; since: number };
};

export const streamedText = memoize(
  (_: OpenChat): Streamed => ({
    waiting: null,
    cancel: null,
    drawing: { rowId: '', length: 0, at: 0, cost: 0, since: 0 },
  }),
);

export function dropStreamedText(chat: OpenChat) {
  const streamed = streamedText(chat);
  streamed.cancel?.();
  streamed.cancel = null;
  streamed.waiting = null;
}

/** Returns the collected text. The caller has to add it to its row. */
export function takeStreamedText(chat: OpenChat): Streamed['waiting'] {
  const { waiting, drawing } = streamedText(chat);
  dropStreamedText(chat);
  if (waiting) drawing.at = drawing.since = Date.now();
  return waiting;
}

export function noteRowsDrawn(chat: OpenChat) {
  const { drawing } = streamedText(chat);
  if (!drawing.since) return;
  const taken = Date.now() - drawing.since;
  drawing.since = 0;
  // The app was suspended in the meantime.
  if (taken > LONGEST_MEASURED_MS) return;
  drawing.cost = drawing.cost ? 0.7 * drawing.cost + 0.3 * taken : taken;
}
