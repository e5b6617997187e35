/** Combines several unsubscribe functions into one. */
export const together =
  (...stops: readonly ((() => void) | undefined)[]) =>
  () => {
    for (const stop of stops) stop?.();
  };
