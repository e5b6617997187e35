export type AbortScope = {
  signal: AbortSignal;
  /** True if the time limit caused the abort, not the caller. */
  didTimeout(): boolean;
  abort(): void;
  cleanup(): void;
};

/** An abort signal that follows `parent`, and also fires after the time limit. 0 means no limit. */
export function createAbortScope(parent: AbortSignal | null | undefined, timeoutMs = 0): AbortScope {
  const source = new AbortController();
  let timedOut = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const abort = () => source.abort();

  if (parent?.aborted) abort();
  else {
    parent?.addEventListener('abort', abort, { once: true });
    if (timeoutMs > 0) {
      timer = setTimeout(() => {
        timedOut = true;
        abort();
      }, timeoutMs);
    }
  }

  return {
    signal: source.signal,
    didTimeout: () => timedOut,
    abort,
    cleanup() {
      clearTimeout(timer);
      parent?.removeEventListener('abort', abort);
    },
  };
}

/** Stops waiting when the signal fires. The work itself continues unless it uses the same signal. */
export function untilAborted<T>(work: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const stop = () => reject(new Error('Aborted'));
    if (signal.aborted) stop();
    else signal.addEventListener('abort', stop, { once: true });
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop));
  });
}
