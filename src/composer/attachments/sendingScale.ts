const LONG_SIDE = 1568;
/** A page or a chat in one long screenshot can't be read with less. */
const READABLE_SHORT_SIDE = 800;
/** Services that look at pictures refuse longer ones, and no WebP has twice as much. */
const LONGEST_SIDE = 8000;

/** What a picture is made smaller by to be sent, from its size in pixels; 1 when it keeps it. */
export function sendingScale({ width, height }: { width: number; height: number }): number {
  const long = Math.max(width, height);
  const readable = Math.max(LONG_SIDE / long, READABLE_SHORT_SIDE / Math.min(width, height));
  return Math.min(1, readable, LONGEST_SIDE / long);
}
