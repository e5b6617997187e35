import { parseTs } from '@/lib/timestamps';

/** The server needs a moment to start the new period. */
const AFTER_RESET_MS = 1000;
/** The longest delay that `setTimeout` supports. */
const MAX_TIMER_MS = 2_147_480_000;

/** Returns null if the reset has passed or is too far away for a timer. */
export function msUntilReset(resetsAt: string | null | undefined, now = Date.now()): number | null {
  const msLeft = (parseTs(resetsAt)?.getTime() ?? 0) - now;
  return msLeft > 0 && msLeft < MAX_TIMER_MS ? msLeft + AFTER_RESET_MS : null;
}
