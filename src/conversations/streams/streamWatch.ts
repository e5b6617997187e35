/** Ends a request that stands still, and remembers why. */
export function createStreamWatch() {
  const request = new AbortController();
  let reason: string | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    signal: request.signal,
    /** What ended the request, if this watch did. */
    reason: () => reason,
    /** Starts over with each sign of life. */
    expectWithin(ms: number, otherwise: string) {
      clearTimeout(timer);
      timer = setTimeout(() => {
        reason = otherwise;
        request.abort();
      }, ms);
    },
    stop() {
      clearTimeout(timer);
      request.abort();
    },
  };
}
export type StreamWatch = ReturnType<typeof createStreamWatch>;
