const FIRST_MS = 500;
const LONGEST_MS = 10_000;

export function createRejoinPause() {
  let next = FIRST_MS;
  return {
    nextMs() {
      const pause = next;
      next = Math.min(LONGEST_MS, next * 2);
      return pause;
    },
    heard() {
      next = FIRST_MS;
    },
  };
}
