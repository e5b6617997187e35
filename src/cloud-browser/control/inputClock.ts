export const inputClock = (): number => performance.now();
