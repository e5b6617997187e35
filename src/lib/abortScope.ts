export type AbortScope = {
  signal: AbortSignal;
  didTimeout(): boolean;
  abort(): void;
  cleanup(): void;
};

/** The signal fires when `parent` fires or the time limit has passed. 0 means no limit. */
export function createAbortScope(parent: AbortSignal | null | undefined, timeoutMs = 0): AbortScope {
  const controller = new AbortController();
  let timedOut = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const abort = () => controller.abort();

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
    signal: controller.signal,
    didTimeout: () => timedOut,
    abort,
    cleanup() {
      clearTimeout(timer);
      parent?.removeEventListener('abort', abort);
    },
  };
}

/** Rejects when the signal fires. The work itself goes on unless it listens to the signal, too. */
export function untilAborted<T>(work: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const stop = () => reject(new Error('Aborted'));
    if (signal.aborted) stop();
    else signal.addEventListener('abort', stop, { once: true });
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop));
  });
}
