import type { BrowserControlReply } from '@/api/endpoints/devices/cloudBrowser';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';

const TRY_AGAIN_MS = [1000, 3000, 10_000, 30_000];

/** "handed back": the assistant goes on. "left": it may, once it wants to. */
export type ControlWish = 'taken' | 'handed back' | 'left';

/**
 * Tells the server who controls the browser: one call at a time, and then only the newest wish, or two that follow each
 * other at once could arrive the other way round.
 */
export function createControlCalls(call: (wish: ControlWish) => Promise<BrowserControlReply>) {
  const inTurn = createQueue();
  let newest = 0;

  /** Null when a newer wish has taken its place. */
  async function tell(wish: ControlWish): Promise<BrowserControlReply | null> {
    newest += 1;
    const number = newest;
    const isNewest = () => number === newest;
    try {
      const reply = await inTurn(async () => (isNewest() ? call(wish) : null));
      return isNewest() ? reply : null;
    } catch (failure) {
      if (isNewest()) throw failure;
      return null;
    }
  }

  return {
    tell,
    /** For somebody who looks no more: the assistant must not be kept out for ever. */
    async insist(wish: ControlWish): Promise<BrowserControlReply | null> {
      for (const ms of TRY_AGAIN_MS) {
        const number = newest + 1;
        try {
          return await tell(wish);
        } catch {
          await pause(ms);
          if (number !== newest) return null;
        }
      }
      return null;
    },
  };
}
