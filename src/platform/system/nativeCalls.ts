/** The work itself continues after the timeout. */
export function withTimeout<T>(work: Promise<T>, timeoutMs: number, error?: Error): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => reject(error ?? new Error('timeout')), timeoutMs);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** `leaked` counts native calls that never returned and whose worker was reused anyway; `max` limits them. */
export type HungCalls = { leaked: number; readonly max: number };

/**
 * Calls `free` when the native call returns. After `timeoutMs`, a hanging call is given up and `free` is
 * called, unless too many calls are hanging already.
 */
export function freeAfterNative(
  call: Promise<unknown> | null | undefined,
  free: () => void,
  hungCalls: HungCalls,
  timeoutMs: number,
): void {
  if (!call) {
    free();
    return;
  }
  let isGivenUp = false;
  const giveUp = () => {
    if (hungCalls.leaked >= hungCalls.max) {
      timer = setTimeout(giveUp, timeoutMs);
      return;
    }
    hungCalls.leaked += 1;
    isGivenUp = true;
    free();
  };
  let timer = setTimeout(giveUp, timeoutMs);
  const settle = () => {
    clearTimeout(timer);
    if (isGivenUp) hungCalls.leaked -= 1;
    else free();
  };
  call.then(settle, settle);
}
