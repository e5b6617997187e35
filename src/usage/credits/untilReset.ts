import { parseTs } from '@/lib/timestamps';

/** The server needs a moment to start the new period. */
const AFTER_RESET_MS = 1000;
/** The longest delay that `setTimeout` supports. */
const LONGEST_WAIT_MS = 2_147_480_000;

/** Returns null if the reset has passed or is too far away for a timer. */
export function untilReset(resetsAt: string | null | undefined, now = Date.now()): number | null {
  const left = (parseTs(resetsAt)?.getTime() ?? 0) - now;
  return left > 0 && left < LONGEST_WAIT_MS ? left + AFTER_RESET_MS : null;
}
