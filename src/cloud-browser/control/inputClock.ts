/** Times of input events, in milliseconds. Unlike `Date.now()`, they never jump. */
export const inputClock = (): number => performance.now();
