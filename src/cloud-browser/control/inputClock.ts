/** Milliseconds of a clock that never goes back, whatever becomes of the device's date. */
export const inputClock = (): number => performance.now();
