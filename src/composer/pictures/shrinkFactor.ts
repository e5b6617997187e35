// All sizes are in pixels.
const NORMAL_LONG_SIDE = 1568;
/** The text in a long screenshot can't be read if its short side is smaller. */
const MIN_SHORT_SIDE = 800;
/** Models refuse longer pictures, and a WebP can't be longer than 16,383 pixels. */
const MAX_LONG_SIDE = 8000;

/** By which factor a picture is scaled before it is sent: 1 if it stays as it is, otherwise less. */
export function shrinkFactor({ width, height }: { width: number; height: number }): number {
  const long = Math.max(width, height);
  const short = Math.min(width, height);
  const readable = Math.max(NORMAL_LONG_SIDE / long, MIN_SHORT_SIDE / short);
  return Math.min(1, readable, MAX_LONG_SIDE / long);
}
