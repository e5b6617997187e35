/*
 * Gives scripts the means to write a reply live: text, thinking and tool steps all go out as
 * events of the turn. Text is cut into pieces with a pause after each, and those pauses set the
 * speed. They are also where a stopped turn ends its script, because a pause rejects with Stopped.
 * A script must therefore await these calls and let that error pass.
 */
import { randomUUID } from 'node:crypto';
import type { Fields } from '../core/http';
import { Stopped, type Turn } from './turn';

/**
 * Together with the normal speed this sets the usual piece: 600 characters a second for 50 ms is
 * 30 characters.
 */
const PIECE_MS = 50;
/** The speed at which pauses of scripts have their real length. */
export const NORMAL_SPEED = 600;

/** The functions with which scripts write a reply. `speed` is in characters a second; pauses scale with it. */
export function replyWriter(turn: Turn, speed: () => number) {
  /** A pause that doesn't scale with the speed. */
  const wait = (ms: number) =>
    new Promise<void>((resolve, reject) => {
      // Clearing the timer keeps it from firing after the promise has been rejected.
      const stop = () => {
        clearTimeout(timer);
        reject(new Stopped());
      };
      const timer = setTimeout(() => {
        // Without this, each pause of a long reply would leave a listener on the turn's signal.
        turn.stopped.removeEventListener('abort', stop);
        resolve();
      }, ms);
      // A signal that is already aborted doesn't send the event again, so the wait has to reject
      // at once. The timer exists by now, and stop can clear it.
      if (turn.stopped.aborted) stop();
      else turn.stopped.addEventListener('abort', stop, { once: true });
    });
  // At 1200 characters a second, a pause of 50 ms takes 25 ms.
  const pause = (ms: number) => wait((ms * NORMAL_SPEED) / speed());

  const inPieces = async (text: string, length: number, send: (piece: string) => void) => {
    // Advances in the body, as a piece can be one unit longer than asked. The length must be above
    // zero or the loop wouldn't end; empty text sends nothing.
    for (let at = 0; at < text.length; ) {
      // Doesn't split a surrogate pair.
      const pair = /[\uD800-\uDBFF]/.test(text[at + length - 1] ?? '') ? 1 : 0;
      send(text.slice(at, at + length + pair));
      at += length + pair;
      await pause(PIECE_MS);
    }
  };

  return {
    wait,
    pause,
    // The piece keeps its size at other speeds; just the pauses between pieces change.
    say: (text: string, pieceLength = (NORMAL_SPEED * PIECE_MS) / 1000) =>
      inPieces(text, pieceLength, (content) => turn.emit({ type: 'message', content })),

    async think(text: string, pieceLength = 40) {
      // Read before the first event, so that they describe earlier thinking. A later block starts
      // after a blank line and adds to the duration.
      const { thinking_summary: before, thinking_duration: seconds } = turn.state;
      const started = Date.now();
      turn.emit({ type: 'thinking_start', summary: true });
      await inPieces(before ? `\n\n${text}` : text, pieceLength, (content) =>
        turn.emit({ type: 'thinking', summary: true, content }),
      );
      // Each block is rounded up by itself: 1.2 seconds after an earlier total of 2 gives 4.
      const duration = seconds + Math.ceil((Date.now() - started) / 1000);
      turn.emit({ type: 'thinking_end', summary: true, duration });
    },

    // Starts a tool step and returns the functions that report on it, bound to its id. The text
    // offset records how much of the reply stood before the step. The script has to call end, or
    // the step is saved as cancelled.
    step(name: string, input: Fields, parent?: string) {
      const id = `call_${randomUUID().slice(0, 8)}`;
      turn.emit({
        type: 'tool_start',
        id,
        name,
        input,
        text_offset: turn.state.partial_content.length,
        ...(parent && { parent_id: parent }),
      });
      return {
        id,
        progress: (text: string) => turn.emit({ type: 'tool_progress', call_id: id, tool: name, text }),
        // Sends the same event as progress, but with fields instead of text.
        tell: (state: Fields) => turn.emit({ type: 'tool_progress', call_id: id, tool: name, state }),
        // success follows from the status, so a step that ends as error or cancelled can't be
        // reported as a success.
        end: (output: unknown, status: 'completed' | 'error' | 'cancelled' = 'completed') =>
          turn.emit({ type: 'tool_end', id, name, status, success: status === 'completed', output }),
      };
    },
  };
}

export type ReplyWriter = ReturnType<typeof replyWriter>;
