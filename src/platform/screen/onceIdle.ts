const AT_LATEST_MS = 1000;

/**
 * Runs a function when the browser is idle, or after a short time at the latest. Returns a function that
 * cancels it.
 */
export function onceIdle(run: () => void): () => void {
  // Some browsers don't have `requestIdleCallback`.
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(run, AT_LATEST_MS);
    return () => clearTimeout(timer);
  }
  const asked = requestIdleCallback(run, { timeout: AT_LATEST_MS });
  return () => cancelIdleCallback(asked);
}
