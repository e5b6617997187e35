/** Milliseconds of a monotonic clock, unaffected by changes of the device's date. */
export const inputClock = (): number => performance.now();
