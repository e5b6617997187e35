/** Aborts a stream from which nothing arrives any more. */
export function createStreamWatch() {
  const controller = new AbortController();
  let reason: string | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    signal: controller.signal,
    reason: () => reason,
    /** Restarts the timeout. Has to be called whenever something arrives. */
    expectWithin(ms: number, timeoutReason: string) {
      clearTimeout(timer);
      timer = setTimeout(() => {
        reason = timeoutReason;
        controller.abort();
      }, ms);
    },
    stop() {
      clearTimeout(timer);
      controller.abort();
    },
  };
}
export type StreamWatch = ReturnType<typeof createStreamWatch>;
