/** The work itself continues after the timeout. */
export function withTimeout<T>(work: Promise<T>, ms: number, error?: Error): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => reject(error ?? new Error('timeout')), ms);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** `leaked` counts native calls that never returned and whose worker was reused anyway; `max` limits them. */
export type HungCalls = { leaked: number; readonly max: number };

/**
 * Calls `free` when the native call returns. After `ms`, a hanging call is given up and `free` is called,
 * unless `pool` already has too many hanging calls.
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
