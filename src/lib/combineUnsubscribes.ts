/** Combines several unsubscribe functions into one. */
export const combineUnsubscribes =
  (...stops: readonly ((() => void) | undefined)[]) =>
  () => {
    for (const stop of stops) stop?.();
  };
