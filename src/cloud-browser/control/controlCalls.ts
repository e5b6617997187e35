import type { BrowserControlReply } from '@/api/endpoints/devices/cloudBrowser';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';

const RETRY_MS = [1000, 3000, 10_000, 30_000];

/** "handed back": the assistant is told to continue. "left": the user has only left the page. */
export type ControlChange = 'taken' | 'handed back' | 'left';

/**
 * Tells the server who controls the browser. Calls run one at a time, because two quick ones could arrive in
 * the wrong order; outdated calls are skipped.
 */
export function createControlCalls(call: (change: ControlChange) => Promise<BrowserControlReply>) {
  const queueCall = createQueue();
  let lastNumber = 0;

  async function send(change: ControlChange): Promise<BrowserControlReply | null> {
    lastNumber += 1;
    const number = lastNumber;
    const isLatest = () => number === lastNumber;
    try {
      const reply = await queueCall(async () => (isLatest() ? call(change) : null));
      return isLatest() ? reply : null;
    } catch (failure) {
      if (isLatest()) throw failure;
      return null;
    }
  }

  return {
    send,
    /**
     * Retries in the background after the user has left the page: the assistant stays locked out until the
     * call arrives.
     */
    async sendWithRetries(change: ControlChange): Promise<BrowserControlReply | null> {
      for (const ms of RETRY_MS) {
        try {
          return await send(change);
        } catch {
          const failedNumber = lastNumber;
          await pause(ms);
          const isOutdated = lastNumber !== failedNumber;
          if (isOutdated) return null;
        }
      }
      return null;
    },
  };
}
