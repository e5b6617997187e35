/** Rejects after `ms`. The work itself continues. */
export function withTimeout<T>(work: Promise<T>, ms: number, error?: Error): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => reject(error ?? new Error('timeout')), ms);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/**
 * The number of calls that never returned and whose worker was reused. `max` limits them for all users of a
 * worker.
 */
export type HungCalls = { leaked: number; readonly max: number };

/**
 * Frees a worker when its native call returns. After `ms` the worker is freed even if the call still hangs,
 * unless the pool already has too many hanging calls; then it is checked again later.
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
