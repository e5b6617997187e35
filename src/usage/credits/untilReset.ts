import { parseTs } from '@/lib/timestamps';

/** The server needs a moment for the new period. */
const AFTER_RESET_MS = 1000;
/** Timers can't wait longer. */
const LONGEST_WAIT_MS = 2_147_480_000;

/** Milliseconds until there are new credits to be read. Null: they are there, or nobody could wait so long. */
export function untilReset(resetsAt: string | null | undefined, now = Date.now()): number | null {
  const left = (parseTs(resetsAt)?.getTime() ?? 0) - now;
  return left > 0 && left < LONGEST_WAIT_MS ? left + AFTER_RESET_MS : null;
}
