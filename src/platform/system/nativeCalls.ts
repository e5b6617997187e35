/** The work itself continues after the timeout. */
export function withTimeout<T>(work: Promise<T>, timeoutMs: number, error?: Error): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => reject(error ?? new Error('timeout')), timeoutMs);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** `leaked`: how many calls still hang although their workers take other calls again. It never exceeds `max`. */
export type HungCalls = { leaked: number; readonly max: number };

/**
 * Calls `freeWorker` when the native call returns. After `timeoutMs`, a hanging call is given up and `freeWorker` is
 * called, unless too many calls are hanging already.
 */
export function freeAfterNative(
  call: Promise<unknown> | null | undefined,
  freeWorker: () => void,
  hungCalls: HungCalls,
  timeoutMs: number,
): void {
  if (!call) {
    freeWorker();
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
    freeWorker();
  };
  let timer = setTimeout(giveUp, timeoutMs);
  const settle = () => {
    clearTimeout(timer);
    if (isGivenUp) hungCalls.leaked -= 1;
    else freeWorker();
  };
  call.then(settle, settle);
}
