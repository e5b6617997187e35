const LONG_SIDE = 1568;
/** Below this width, the text in a long screenshot can't be read. */
const READABLE_SHORT_SIDE = 800;
/** Models refuse longer pictures, and a WebP can't be longer than 16,383 pixels. */
const LONGEST_SIDE = 8000;

/** 1 if the picture stays as it is. Sizes are in pixels. */
export function shrinkFactor({ width, height }: { width: number; height: number }): number {
  const long = Math.max(width, height);
  const readable = Math.max(LONG_SIDE / long, READABLE_SHORT_SIDE / Math.min(width, height));
  return Math.min(1, readable, LONGEST_SIDE / long);
}
