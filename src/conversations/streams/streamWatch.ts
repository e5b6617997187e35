export function createStreamWatch() {
  const request = new AbortController();
  let reason: string | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    signal: request.signal,
    reason: () => reason,
    /** Restarts the timeout. Has to be called whenever something arrives. */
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
