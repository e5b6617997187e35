/**
 * Merges several unsubscribe functions into one that runs them in the given order and skips
 * undefined entries.
 */
export const combineUnsubscribes =
  (...unsubscribes: readonly ((() => void) | undefined)[]) =>
  () => {
    for (const stop of unsubscribes) stop?.();
  };
