const MAX_DELAY_MS = 1000;

/** Runs a function when there is nothing more urgent to do. Returns a function that cancels. */
export function onceIdle(run: () => void): () => void {
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(run, MAX_DELAY_MS);
    return () => clearTimeout(timer);
  }
  const callbackId = requestIdleCallback(run, { timeout: MAX_DELAY_MS });
  return () => cancelIdleCallback(callbackId);
}
