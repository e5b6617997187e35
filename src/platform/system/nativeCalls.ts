/** Stops waiting when the time has passed. The work itself goes on. */
export function withTimeout<T>(work: Promise<T>, ms: number, error?: Error): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => reject(error ?? new Error('timeout')), ms);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** Calls that hang and whose place was given to others: shared by all that use one worker. */
export type HungCalls = { leaked: number; readonly max: number };

/**
 * Frees a worker's place once, when its native call settles. One that hangs is let go after the time, unless too
 * many of the pool hang already: then it is looked at again later.
 */
export function freeAfterNative(
  call: Promise<unknown> | null | undefined,
  free: () => void,
  pool: HungCalls,
  ms: number,
): void {
  if (!call) {
    free();
    return;
  }
  let letGo = false;
  const look = () => {
    if (pool.leaked >= pool.max) {
      timer = setTimeout(look, ms);
      return;
    }
    pool.leaked += 1;
    letGo = true;
    free();
  };
  let timer = setTimeout(look, ms);
  const settle = () => {
    clearTimeout(timer);
    if (letGo) pool.leaked -= 1;
    else free();
  };
  call.then(settle, settle);
}
