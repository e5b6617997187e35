const FIRST_MS = 500;
const LONGEST_MS = 10_000;

/** Pauses between attempts to join a reply again, each twice as long as the last until something arrives. */
export function createRejoinPause() {
  let next = FIRST_MS;
  return {
    nextMs() {
      const pause = next;
      next = Math.min(LONGEST_MS, next * 2);
      return pause;
    },
    reset() {
      next = FIRST_MS;
    },
  };
}
